#include "business/trips/reisevorlage.h"

#include "business/trips/reise.h"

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

void cReiseVorlage::uebernehmen(const cReise &trip)
{
    takeFrom(trip, trip.grundderreise);
    ziellandID = trip.ziellandID;
}

Selection cReiseVorlage::selection(const Vorlagensuche &search)
{
    return search.in(u"GrundDerReise"_s);
}
