#include "business/journeys/fahrtvorlage.h"

const FieldTable &cFahrtVorlage::fields() const
{
    static const FieldTable table(
        "FAHRTVORLAGE", "Vorlagetext",
        commonFields({"FahrstrStartPlz", "FahrstrStartOrt", "FahrstrStartStrasse", "FahrstrZielPlz",
                      "FahrstrZielOrt", "FahrstrZielStrasse", "GrundDerFahrt"}));
    return table;
}

Selection cFahrtVorlage::selection(const Vorlagensuche &search)
{
    return search.in(u"GrundDerFahrt"_s);
}
