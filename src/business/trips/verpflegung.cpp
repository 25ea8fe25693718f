#include "business/trips/berechnung.h"
#include "core/numbers.h"

void Berechnung::kuerzt(const cTagespauschale &day, const QString &text, double amount)
{
    result.reisekosten.push_back({.art = cReisekosten::Kuerzung,
                                  .datum = day.datum,
                                  .land = day.vLand,
                                  .kostenart = text,
                                  .anzahl = 1,
                                  .kuerzung = amount,
                                  .erstattung = 0 - amount}); // 0 has no sign
}

double Berechnung::kuerztMahlzeit(const cTagespauschale &day, const Mahlzeit &meal, const cPauschale *fullDay,
                                  std::optional<double> limit)
{
    const QString text = u"Kürzung "_s + meal.name.toString();
    const cPauschale *share = rates.pauschalen->GetPauschaleKuerzung(meal.typ);
    if (!satzVon(share, day.datum)) {
        fehlt(u"KP"_s + QChar(meal.zeichen), u"Die Pauschale für "_s + text);
        return 0;
    }
    if (!satzVon(fullDay, day.datum))
        fehlt(u"KPV"_s, u"Die Pauschale für Tagesgeld"_s);
    const double amount = fullDay ? share->KuerzungGetBetrag(*fullDay, day.datum).value_or(0) : 0;
    const double taken = std::min(amount, limit.value_or(amount));
    kuerzt(day, text + u" pauschal"_s, taken);
    return taken;
}

void kuerzeVerpflegung(Berechnung &b, const cTagespauschale &day, const cPauschale *fullDay, double allowance)
{
    if (!satzVon(fullDay, day.datum)) {
        b.fehlt(u"KPV"_s, u"Der Pauschalsatz für die Verpflegung"_s);
        return;
    }
    QStringList letters;
    std::vector<std::pair<QString, double>> reductions;
    double sum = 0;
    for (const Mahlzeit &meal : mahlzeiten) {
        if (!day.kuerzungPauschal || !meal.isIn(day.verpflegung))
            continue;
        const QString name = meal.name.toString();
        letters << QChar(meal.zeichen);
        const cPauschale *share = b.rates.pauschalen->GetPauschaleKuerzung(meal.typ);
        const auto amount = share ? share->KuerzungGetBetrag(*fullDay, day.datum) : std::nullopt;
        if (!amount)
            b.fehlt(u"KP"_s + QChar(meal.zeichen), u"Der Pauschalsatz für Kürzung "_s + name);
        else if (*amount > 0)
            reductions.emplace_back(u"Kürzung %1 pauschal"_s.arg(name), *amount);
        sum += amount.value_or(0);
    }
    if (allowance < sum) {
        b.kuerzt(day, u"Kürzung erhaltene Mahlzeiten (%1)"_s.arg(letters.join(u'/')), roundHalfUp(allowance));
        return;
    }
    for (const auto &[text, amount] : reductions)
        b.kuerzt(day, text, amount);
}
