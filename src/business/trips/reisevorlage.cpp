#include "business/trips/reisevorlage.h"

#include "business/masterdata/land.h"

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

Selection cReiseVorlage::selection(const Vorlagensuche &search)
{
    return search.in(u"GrundDerReise"_s);
}

Dictionary cReiseVorlage::ConvertForExport() const
{
    ErrorList errors;
    Dictionary line = cVorlage::ConvertForExport();
    line.set(u"ReiseZielLand"_s, cLand::GetNameViaLandID(CreateQuery(), errors, ziellandID));
    return line;
}
