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

bool Berechnung::hatTagessatz(const cPauschale *fullDay, QDate day)
{
    const bool exists = satzVon(fullDay, day).has_value();
    if (!exists)
        fehlt(u"KPV"_s, rules.satz.toString() + rules.tagessatz.toString());
    return exists;
}

std::optional<double> Berechnung::anteilVon(const Mahlzeit &meal, const cPauschale *fullDay, QDate day)
{
    const cPauschale *share = rates.pauschalen->GetPauschaleKuerzung(meal.typ);
    if (!satzVon(share, day)) {
        fehlt(u"KP"_s + QChar(meal.zeichen), rules.satz.toString() + meal.kuerzung());
        return {};
    }
    return hatTagessatz(fullDay, day) ? share->KuerzungGetBetrag(*fullDay, day) : 0;
}

void kuerzeVerpflegung(Berechnung &b, const cTagespauschale &day, const cPauschale *fullDay, double allowance)
{
    if (!b.hatTagessatz(fullDay, day.datum) || !day.kuerzungPauschal)
        return;
    QStringList letters;
    std::vector<std::pair<QString, double>> reductions;
    double sum = 0;
    for (const Mahlzeit &meal : mahlzeiten) {
        if (!meal.isIn(day.verpflegung))
            continue;
        letters << QChar(meal.zeichen);
        const double amount = b.anteilVon(meal, fullDay, day.datum).value_or(0);
        if (amount > 0)
            reductions.emplace_back(meal.kuerzung() + u" pauschal"_s, amount);
        sum += amount;
    }
    if (allowance < sum)
        reductions = {
            {u"Kürzung erhaltene Mahlzeiten (%1)"_s.arg(letters.join(u'/')), roundHalfUp(allowance)}};
    for (const auto &[text, amount] : reductions)
        b.kuerzt(day, text, amount);
}
