// The travel-expense statement: what was spent before the trip, then day by day, then what came after it.
#include "business/trips/berechnung.h"

#include <map>

namespace {

// The receipts of one type that count for one day.
struct Tagessumme {
    cReisekosten::Art art;
    QString kostenart;
    double summe = 0;
    int anzahl = 0;
};
using Tagesbelege = std::vector<Tagessumme>;

void count(Tagesbelege &day, cReisekosten::Art art, const QString &text, double amount)
{
    auto sum = std::ranges::find_if(
        day, [&](const Tagessumme &other) { return other.art == art && sameText(other.kostenart, text); });
    if (sum == day.end())
        sum = day.insert(sum, {art, text});
    sum->summe += amount;
    ++sum->anzahl;
}

// Valid only for a stay at a hotel.
QDate departureFrom(const cBelegliste &row)
{
    return row.hotel ? row.beleg->hotelAnkunft.addDays(row.beleg->hotelTage) : QDate();
}

bool isHotelNight(const Berechnung &b, QDate night)
{
    return std::ranges::any_of(b.belege, [&](const cBelegliste &row) {
        return night < departureFrom(row) && row.beleg->hotelAnkunft <= night;
    });
}

QDate lastDeparture(const Berechnung &b)
{
    QDate last;
    for (const cBelegliste &row : b.belege) {
        if (row.beleg->hotelTage > 0)
            last = std::max(last, departureFrom(row));
    }
    return last;
}

QString shortName(const Pauschalbeleg &kind)
{
    return kind.art == cPauschale::Verkehr ? u"ÖV "_s + kind.name() : kind.name();
}

QString nameOf(const Berechnung &b, const cBelegliste &row)
{
    if (row.pauschale)
        return shortName(*row.pauschale);
    return b.rules.bahnCardGetrennt ? row.GetTextSumme() : row.belegart;
}

// A stay counts on the day of departure. Meals on a hotel's bill are what the allowance is for, so that they
// are taken off again.
std::map<QDate, Tagesbelege> receiptsByDay(const Berechnung &b)
{
    const bool paysHotel = b.trip.modusUEKosten != cReise::Pauschal;
    const QDate departure = lastDeparture(b);
    std::map<QDate, Tagesbelege> days;
    for (const cBelegliste &row : b.belege) {
        const cBeleg &receipt = *row.beleg;
        const QDate day = b.tagOf(receipt), stay = departureFrom(row);
        if (row.hotel && paysHotel && !receipt.keinBeleg)
            count(days[stay.isValid() ? stay : day], cReisekosten::Hotel,
                  b.rules.hotelZeile.toString() + row.belegart, row.summeSW);
        if (!row.hotel && !receipt.keinBeleg)
            count(days[day], cReisekosten::Beleg, u"Beleg "_s + nameOf(b, row), row.summeSW);
        if (b.rules.isHotelVerpflegung(row.belegart))
            count(days[departure.isValid() ? departure : day], cReisekosten::KuerzungHotel,
                  u"Kürzung Verpflegung Hotel"_s, row.summeSW);
    }
    return days;
}

// Those from before and after the trip have no day of it.
void addReceipts(Berechnung &b, QDate date, const Tagesbelege &receipts, const cTagespauschale *day = nullptr)
{
    for (const Tagessumme &sum : receipts) {
        if (sum.art == cReisekosten::Hotel && !day && b.rules.hotelNurUnterwegs)
            continue;
        const bool reduces = sum.art == cReisekosten::KuerzungHotel;
        b.result.reisekosten.push_back({.art = sum.art,
                                        .datum = date,
                                        .land = day && b.rules.belegeVorOrt ? day->ueLand : b.rates.land,
                                        .kostenart = sum.kostenart,
                                        .anzahl = sum.anzahl,
                                        .kuerzung = reduces ? sum.summe : 0,
                                        .erstattung = reduces ? -sum.summe : sum.summe});
    }
}

void addNight(Berechnung &b, const cTagespauschale &day)
{
    const cReise &trip = b.trip;
    const bool isFlat = trip.modusUEKosten == cReise::Pauschal ||
                        (trip.modusUEKosten == cReise::Kombiniert && !isHotelNight(b, day.datum));
    if (!isFlat || day.uePauschale)
        return;
    const cPauschale *flat =
        b.rates.pauschalen->GetPauschaleUebernachtung(trip.art, day.ueLand, day.uePrivat);
    const auto rate = satzVon(flat, day.datum);
    if (!rate)
        b.fehlt(u"UP"_s, b.rules.nacht.toString(), flat, day.ueLand);
    if (flat)
        b.zahlt(cReisekosten::Uebernachtung, day.datum, day.ueLand,
                b.rules.nacht.toString() + (day.uePrivat ? u" Privat pauschal"_s : u" pauschal"_s),
                rate.value_or(0));
}

// The statement shows the rate of the first day, and once for all that have the same kind and day. Paid is
// each by its own day; see GetReisesummen.
void addFlatReceipts(Berechnung &b, const cTagespauschale &first, int art)
{
    std::map<std::pair<QDate, int>, int> counts;
    for (const cBelegliste &row : b.belege) {
        if (row.pauschale && row.pauschale->art == art && !row.beleg->keinePauschale)
            ++counts[{b.tagOf(*row.beleg), row.pauschale->typ}];
    }
    for (const auto &[key, count] : counts) {
        const Pauschalbeleg kind{art, key.second};
        const cPauschale *flat = b.rates.pauschalen->GetObject(art, kind.typ);
        const auto rate = satzVon(flat, first.datum);
        if (!rate || !satzVon(flat, key.first)) {
            if (art == cPauschale::Verkehr)
                b.fehlt(u"OEVP"_s, u"Die Pauschale für Öffentlichen Verkehr "_s + kind.name());
            else
                b.fehlt(u"EBP"_s, u"Die Pauschale für "_s + kind.name());
        }
        if (flat)
            b.zahlt(cReisekosten::Pauschale, first.datum, b.rates.land, shortName(kind) + u" pauschal"_s,
                    rate.value_or(0), count);
    }
}

} // namespace

void GetBerichtReisekosten(Berechnung &b)
{
    const cReise &trip = b.trip;
    const std::vector<cTagespauschale> &days = trip.tagespauschalen;
    const std::map<QDate, Tagesbelege> receipts = receiptsByDay(b);
    const auto first = receipts.lower_bound(trip.datumvon.date());
    const auto after = receipts.upper_bound(trip.datumbis.date());

    for (auto day = receipts.begin(); day != first; ++day)
        addReceipts(b, day->first, day->second);
    for (const cTagespauschale &day : days) {
        b.rules.verpflegung(b, day);
        addNight(b, day);
        if (b.rules.uebersteuerungen && trip.uebernachtung.gilt() && &day != &days.back())
            b.zahlt(cReisekosten::Uebernachtung, day.datum, day.vLand, u"Übersteuerung Übernachtung"_s,
                    trip.uebernachtung.satz);
        if (const auto found = receipts.find(day.datum); found != receipts.end())
            addReceipts(b, day.datum, found->second, &day);
        if (&day != &days.front())
            continue;
        if (const double amount = b.kmGeld(); amount > 0)
            b.result.reisekosten.push_back({.art = cReisekosten::Kilometergeld,
                                            .datum = day.datum,
                                            .land = day.ueLand,
                                            .kostenart = u"Kilometergeld"_s,
                                            .pauschale = b.rules.kmPauschal ? amount : 0,
                                            .erstattung = amount});
        addFlatReceipts(b, day, cPauschale::Verkehr);
        addFlatReceipts(b, day, cPauschale::Sachbezug);
    }
    if (b.rules.nachDenTagen)
        b.rules.nachDenTagen(b);
    for (auto day = after; day != receipts.end(); ++day)
        addReceipts(b, day->first, day->second);
}
