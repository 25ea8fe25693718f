#include "business/trips/berechnung.h"

// The provided meals that don't reduce the day's allowance.
void GetBerichtSachkosten(Berechnung &b)
{
    if (cPauschale::ArtGetString(cPauschale::Sachbezug, b.rules.land).isEmpty())
        return; // such meals are worth nothing there
    for (const cTagespauschale &day : b.trip.tagespauschalen) {
        for (const Mahlzeit &meal : mahlzeiten) {
            if (day.kuerzungPauschal || !meal.isIn(day.verpflegung))
                continue;
            const QString name = meal.name.toString();
            const auto rate = b.rates.pauschalen->SachbezugGetBetrag(meal.typ, day.datum);
            if (!rate)
                b.fehlt(u"SB_"_s + name, u"Der Pauschalsatz für Sachbezug (%1)"_s.arg(name));
            b.result.sachkosten.push_back({day.datum, name, rate.value_or(0)});
        }
    }
}
