#include "views/trips/reiseauswahlsumme.h"

#include "business/firm/currentfirm.h"
#include "business/trips/abrechnung.h"
#include "business/trips/reisesaetze.h"
#include "business/trips/triprules.h"
#include "business/vehicles/fahrzeug.h"

#include <span>

namespace {

class ReiseSumme : public SelectionSum {
public:
    ReiseSumme(const iQueryContext &context, const TripRules &rules) : m_context(context), m_rules(rules) {}

    void add(const QList<RowId> &records, ErrorList &errors) override
    {
        std::vector<cReise> trips = list<cReise>(m_context, errors, withIds(records));
        const auto drafts = std::ranges::partition(trips, std::logical_not(), &cReise::entwurf);
        const std::span stored(trips.begin(), drafts.begin());
        if (!loadBookings(stored, errors) || !computeBookings({drafts.begin(), drafts.end()}, errors))
            return void(fail(errors, u"Die Reise konnte nicht geladen werden!"_s));
        for (const cReise &trip : trips)
            add(trip);
    }

    Totals totals() const override
    {
        Totals totals{u"Reisekosten"_s};
        double all = 0;
        const auto row = [&](const QString &name, double amount, bool bold = false) {
            totals.rows.push_back({.caption = name, .value = amount, .bold = bold});
            all += amount;
        };
        const auto sum = [this](QStringView code) { return m_sums.value(code.toString()); };
        row(u"KM-Geld (%1 km)"_s.arg(m_kilometres), sum(u"KMP"));
        for (const TripRules::Summe &line : m_rules.summen)
            row(line.name.toString(), sum(line.code) + sum(line.code2));
        row(u"Kürzungen"_s, sum(u"KUR"));
        row(u"Belege"_s, sum(u"BEL"));
        row(u"Summe"_s, all, true);
        row(u"zu verrechnender Vorschuss"_s, sum(u"VOR"));
        row(u"Zahlung Firma"_s, sum(u"ABZ"));
        row(u"Sachbezug"_s, sum(u"SAB"));
        row(u"Auszahlung"_s, sum(u"AUS"), true);
        return totals;
    }

private:
    bool loadBookings(std::span<cReise> trips, ErrorList &errors) const
    {
        QList<RowId> numbers;
        for (const cReise &trip : trips)
            numbers << trip.reise_id;
        QHash<RowId, std::vector<cBuchungsliste>> found;
        if (!numbers.isEmpty() && !cBuchungsliste::table().loadMany(
                                      m_context.GetDB(), {m_context.GetFirmaID()}, numbers, found, errors))
            return false;
        for (cReise &trip : trips)
            trip.buchungsliste = found.take(trip.reise_id);
        return true;
    }
    bool computeBookings(std::span<cReise> drafts, ErrorList &errors) const
    {
        if (drafts.empty())
            return true;
        const auto rates = ofFirm<Reisesaetze>(m_context, errors);
        if (!rates || !cReise::LoadAbrechnungen(drafts, errors))
            return false;
        for (cReise &trip : drafts)
            trip.buchungsliste = GetReisekostenabrechnung(trip, *rates).buchungsliste;
        return true;
    }
    void add(const cReise &trip)
    {
        for (const auto &[code, sum] : cBuchungsliste::GetSumBetraege(trip.buchungsliste, m_rules))
            if (code != u"SAB" || trip.modusSachbezug)
                m_sums[code] += sum.toDouble();
        if (m_rules.summeMitDienstwagen || trip.fahrzeugStatus == cFahrzeug::Privat)
            m_kilometres += trip.kmreiseges - trip.kmPrivat - trip.kmArbeit;
    }

    const iQueryContext m_context;
    const TripRules &m_rules;
    QHash<QString, double> m_sums; // by booking codes
    int m_kilometres = 0;
};

} // namespace

std::unique_ptr<SelectionSum> newReiseSumme(const iQueryContext &context)
{
    const TripRules *country = TripRules::of(rules(context).land);
    return country ? std::make_unique<ReiseSumme>(context, *country) : nullptr;
}
