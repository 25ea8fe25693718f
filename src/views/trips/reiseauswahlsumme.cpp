#include "views/trips/reiseauswahlsumme.h"

#include "business/firm/currentfirm.h"
#include "business/trips/abrechnung.h"
#include "business/trips/reisesaetze.h"

#include <span>

namespace {

// A row of the palette: the sum of some booking codes. Without a code it is that of all rows above it.
struct Summenzeile {
    QString name;
    QStringList codes = {};
    bool bold = false;
};
using Summenzeilen = std::vector<Summenzeile>;

const QString reiseKilometer = u"KM-Geld (%1 km)"_s;
const QString sachbezug = u"SAB"_s;

Summenzeilen withPayout(Summenzeilen rows)
{
    rows.insert(rows.end(), {{.name = u"Summe"_s, .bold = true},
                             {u"zu verrechnender Vorschuss"_s, {u"VOR"_s}},
                             {u"Zahlung Firma"_s, {u"ABZ"_s}},
                             {u"Sachbezug"_s, {sachbezug}},
                             {u"Auszahlung"_s, {u"AUS"_s}, true}});
    return rows;
}

const Summenzeilen &summenzeilen(Country country)
{
    static const Summenzeilen swiss = withPayout({{reiseKilometer, {u"KMP"_s}},
                                                  {u"Öffentlicher Verkehr Pauschal"_s, {u"OEVP"_s}},
                                                  {u"Eigenbelege Pauschal"_s, {u"EBP"_s}},
                                                  {u"Verpflegung Pauschal"_s, {u"VPI"_s, u"VPA"_s}},
                                                  {u"Übernachtung Pauschal"_s, {u"UPI"_s, u"UPA"_s}},
                                                  {u"Übernachtung effektiv"_s, {u"UPE"_s}},
                                                  {u"Kürzungen"_s, {u"KUR"_s}},
                                                  {u"Belege"_s, {u"BEL"_s}}});
    static const Summenzeilen german = withPayout({{reiseKilometer, {u"KMP"_s}},
                                                   {u"Verpflegung Pauschal"_s, {u"VPI"_s, u"VPA"_s}},
                                                   {u"Übernachtung Pauschal"_s, {u"UPI"_s, u"UPA"_s}},
                                                   {u"Übernachtung Einzelbelege"_s, {u"UPE"_s}},
                                                   {u"Kürzungen"_s, {u"KUR"_s}},
                                                   {u"Belege"_s, {u"BEL"_s}}});
    static const Summenzeilen austrian = withPayout({{reiseKilometer, {u"KMP"_s}},
                                                     {u"Tagesgeld Pauschal"_s, {u"TGI"_s, u"TGA"_s}},
                                                     {u"Nächtigungsgeld Pauschal"_s, {u"NGI"_s, u"NGA"_s}},
                                                     {u"Nächtigungsgeld Einzelbelege"_s, {u"NGE"_s}},
                                                     {u"Kürzungen"_s, {u"KUR"_s}},
                                                     {u"Belege"_s, {u"BEL"_s}}});
    static const Summenzeilen none;
    switch (country) {
    case Country::Switzerland:
        return swiss;
    case Country::Germany:
        return german;
    case Country::Austria:
        return austrian;
    default:
        return none;
    }
}

class ReiseSumme : public SelectionSum {
public:
    ReiseSumme(const iQueryContext &context, Country country) : m_context(context), m_country(country) {}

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
        for (const Summenzeile &row : summenzeilen(m_country)) {
            double amount = row.codes.isEmpty() ? all : 0;
            for (const QString &code : row.codes)
                amount += m_sums.value(code);
            all += amount;
            const QString name = row.name == reiseKilometer ? row.name.arg(m_kilometres) : row.name;
            totals.rows.push_back({.caption = name, .value = amount, .bold = row.bold});
        }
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
        for (const auto &[code, sum] : cBuchungsliste::GetSumBetraege(trip.buchungsliste, m_country))
            if (code != sachbezug || trip.modusSachbezug)
                m_sums[code] += sum.toDouble();
        // Elsewhere a company vehicle earns nothing for its kilometres.
        if (m_country == Country::Switzerland || trip.fahrzeugStatus == 0)
            m_kilometres += trip.kmreiseges - trip.kmPrivat - trip.kmArbeit;
    }

    const iQueryContext m_context;
    const Country m_country;
    QHash<QString, double> m_sums; // by booking codes
    int m_kilometres = 0;
};

} // namespace

std::unique_ptr<SelectionSum> newReiseSumme(const iQueryContext &context)
{
    const Country country = rules(context).land;
    return summenzeilen(country).empty() ? nullptr : std::make_unique<ReiseSumme>(context, country);
}
