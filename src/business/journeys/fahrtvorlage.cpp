#include "business/journeys/fahrtvorlage.h"

#include "business/journeys/fahrt.h"

const FieldTable &cFahrtVorlage::fields() const
{
    static const FieldTable table(
        "FAHRTVORLAGE", "Vorlagetext",
        commonFields({"FahrstrStartPlz", "FahrstrStartOrt", "FahrstrStartStrasse", "FahrstrZielPlz",
                      "FahrstrZielOrt", "FahrstrZielStrasse", "GrundDerFahrt"}));
    return table;
}

void cFahrtVorlage::uebernehmen(const cFahrt &journey)
{
    takeFrom(journey, journey.grundderfahrt);
    fahrzeug = journey.fahrzeug;
    kmgefahren = journey.GetKmGefahren();
}

Selection cFahrtVorlage::selection(const Vorlagensuche &search)
{
    return search.in(u"GrundDerFahrt"_s);
}
