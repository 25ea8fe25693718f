#include "business/trips/anderereisen.h"

#include "business/trips/reisesaetze.h"
#include "business/trips/reisetexte.h"
#include "business/trips/triprules.h"

// Receipts alone may be handed in at any time.
AndereReisen::AndereReisen(const cReise &trip, ErrorList &errors) : m_trip(trip)
{
    constexpr int most = 100; // a mistyped year has more of them
    if (trip.art == cReise::NurBelege)
        return;
    m_others = list<cReise>(
        trip.CreateQuery(), errors,
        {.where = u"PersNr_id = ? AND DatumVon < ? AND DatumBis >= ? AND Art <> ? AND _rowid <> ?"_s,
         .values = {trip.fahrer.key(), mDateTime::moment(trip.datumbis.date().addDays(1)),
                    mDateTime::moment(trip.datumvon.date()), int(cReise::NurBelege), trip.GetRowID()},
         .most = most});
    cReise::LoadTage(m_others, errors);
}

static QString nameOf(const cReise &trip, const QString &article, const QString &ofDraft)
{
    return trip.entwurf ? ofDraft + u" Entwurf"_s : u"%1 Reise %2"_s.arg(article, trip.reiseNr);
}

static bool isWithin(const cReise &trip, const cReise &other)
{
    return other.datumvon <= trip.datumvon && trip.datumbis <= other.datumbis;
}

QString AndereReisen::zugleich(bool isWhole) const
{
    const auto other = std::ranges::find_if(m_others, [&](const cReise &candidate) {
        return candidate.datumvon < m_trip.datumbis && m_trip.datumvon < candidate.datumbis &&
               (!isWhole || isWithin(m_trip, candidate) || isWithin(candidate, m_trip));
    });
    return other == m_others.end()
               ? QString()
               : u"Im selben Zeitraum gibt es schon %1 (%2 - %3)."_s.arg(nameOf(*other, u"die"_s, u"einen"_s),
                                                                         MomentText(other->datumvon),
                                                                         MomentText(other->datumbis));
}

// Less what provided meals take from them.
static double verpflegungAm(QDate day, const Reisekostenabrechnung &result)
{
    double sum = 0;
    for (const cReisekosten &row : result.reisekosten) {
        if (row.datum == day && (row.art == cReisekosten::Verpflegung || row.art == cReisekosten::Kuerzung))
            sum += row.erstattung;
    }
    return sum;
}

// A draft pays nothing yet.
QString AndereReisen::doppelterTag(const Reisekostenabrechnung &result, const Reisesaetze &rates) const
{
    for (const cReise &other : m_others) {
        if (other.entwurf)
            continue;
        const Reisekostenabrechnung others = GetReisekostenabrechnung(other, rates);
        for (const cTagespauschale &there : other.tagespauschalen) {
            const auto here = std::ranges::find(m_trip.tagespauschalen, there.datum, &cTagespauschale::datum);
            if (here != m_trip.tagespauschalen.end() && verpflegungAm(there.datum, result) > 0 &&
                verpflegungAm(there.datum, others) > 0 &&
                rates.regeln->zahlenDoppelt({m_trip, *here}, {other, there}))
                return u"Die Verpflegung am %1 bezahlt schon die Reise %2: "_s.arg(
                           mDateTime::MidDate(there.datum), other.reiseNr) +
                       rates.regeln->doppelterTag.toString();
        }
    }
    return {};
}

QString AndereReisen::gemeinsamerTag(const Reisesaetze &rates) const
{
    const auto earn = rates.regeln ? rates.regeln->verdienenZusammen : nullptr;
    if (!earn || m_others.empty() || m_trip.GetAnzahlReiseNaechte() != 0)
        return {};
    const QDate day = m_trip.datumvon.date();
    std::vector<cReise> ofDay{m_trip};
    for (const cReise &other : m_others) {
        if (other.GetAnzahlReiseNaechte() == 0)
            ofDay.push_back(other);
        else if (verpflegungAm(day, GetReisekostenabrechnung(other, rates)) > 0)
            return {};
    }
    const bool isWithheld = std::ranges::any_of(ofDay, [](const cReise &trip) { // by the user's choice
        return std::ranges::any_of(trip.tagespauschalen, &cTagespauschale::vPauschale);
    });
    if (ofDay.size() == 1 || isWithheld)
        return {};
    const QString name = nameOf(ofDay[1], u"der"_s, u"einem"_s);
    std::ranges::sort(ofDay, {}, &cReise::datumvon);
    return earn(ofDay) ? u"Zusammen mit %1 gibt es am %2 mehr für die Verpflegung: "_s.arg(
                             name, mDateTime::MidDate(day)) +
                             rates.regeln->zusammen.toString()
                       : QString();
}
