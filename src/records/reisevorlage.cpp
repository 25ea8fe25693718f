#include "records/reisevorlage.h"

const FieldTable &cReiseVorlage::fields() const
{
    static const FieldTable table("REISEVORLAGE", "Vorlagetext", [] {
        std::vector<Field> fields =
            commonFields({"ReiseStartPlz", "ReiseStartOrt", "ReiseStartStrasse", "ReiseZielPlz",
                          "ReiseZielOrt", "ReiseZielStrasse", "GrundDerReise"});
        fields.push_back(field<&cReiseVorlage::ziellandID>("ReiseZielLandID"));
        return fields;
    }());
    return table;
}

std::vector<cReiseVorlage> cReiseVorlage::GetList(const iQueryContext &context, ErrorList &errors,
                                                  const Vorlagensuche &search)
{
    return list<cReiseVorlage>(context, errors, search.in(u"GrundDerReise"_s));
}

Dictionary cReiseVorlage::ConvertForExport() const
{
    const Rows countries = GetDB().select(u"SELECT Name FROM LAND WHERE Land_id = ? AND Firma_id = ?"_s,
                                          {ziellandID, CreateQuery().GetFirmaID()});
    Dictionary line = cVorlage::ConvertForExport();
    line.set(u"ReiseZielLand"_s, countries.isEmpty() ? QString() : countries.first().text(u"Name"_s));
    return line;
}
