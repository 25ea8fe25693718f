#include "business/journeys/fahrtvorlage.h"

const FieldTable &cFahrtVorlage::fields() const
{
    static const FieldTable table(
        "FAHRTVORLAGE", "Vorlagetext",
        commonFields({"FahrstrStartPlz", "FahrstrStartOrt", "FahrstrStartStrasse", "FahrstrZielPlz",
                      "FahrstrZielOrt", "FahrstrZielStrasse", "GrundDerFahrt"}));
    return table;
}

std::vector<cFahrtVorlage> cFahrtVorlage::GetList(const iQueryContext &context, ErrorList &errors,
                                                  const Vorlagensuche &search)
{
    return list<cFahrtVorlage>(context, errors, search.in(u"GrundDerFahrt"_s));
}
