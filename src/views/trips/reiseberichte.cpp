#include "views/trips/reiseberichte.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/steuersatz.h"
#include "business/trips/reisekilometer.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "content/listcells.h"
#include "ui/style.h"
#include "views/trips/reisedruck.h"

namespace {

template <class T>
struct Spalte {
    QString name;
    ColumnWidth width;
    Align alignment;
    std::function<Cell(const T &)> cell;
    std::function<double(const T &)> summe = {}; // of an amount, for the last row
    bool isOffered = true;
    bool isOptional = false; // the user may add it
};

template <class T, class Value>
Spalte<T> betrag(const QString &name, int width, Value value)
{
    return {name, width, Align::Right, [=](const T &row) { return betragCell(std::invoke(value, row)); },
            value};
}

template <class T>
Bericht bericht(const std::vector<Spalte<T>> &described, const std::vector<T> &records)
{
    Bericht table;
    std::vector<const Spalte<T> *> columns;
    for (const Spalte<T> &column : described) {
        if (!column.isOffered)
            continue;
        columns.push_back(&column);
        table.columns.push_back({.name = column.name,
                                 .width = column.width,
                                 .minWidth = column.width.unit == ColumnWidth::Share ? 100 : 0,
                                 .alignment = column.alignment,
                                 .defaultColumn = !column.isOptional});
    }
    for (const T &record : records) {
        auto &cells = table.rows.emplace_back();
        for (const Spalte<T> *column : columns)
            cells.push_back(column->cell(record));
    }
    auto &sums = table.rows.emplace_back(columns.size());
    for (size_t i = 0; i < columns.size(); ++i) {
        double sum = 0;
        for (const T &record : records)
            sum += columns[i]->summe ? columns[i]->summe(record) : 0;
        if (columns[i]->summe)
            sums[i] = betragCell(sum);
        else if (i + 1 < columns.size() && columns[i + 1]->summe)
            sums[i].text = u"Summe"_s;
        sums[i].bold = true;
    }
    return table;
}

// The date stands in the first row of each day.
template <class T>
Bericht nachTagen(Bericht table, const std::vector<T> &records)
{
    for (size_t row = 0; row < records.size(); ++row) {
        if (row > 0 && records[row].datum == records[row - 1].datum)
            table.rows[row].front() = Cell();
        table.days.push_back(records[row].datum);
    }
    table.days.emplace_back();
    return table;
}

QString waehrungOf(const cReise &trip)
{
    return iCurrentFirm::GetStandardCurrencyISO(trip.CreateQuery());
}

Bericht fahrzeugBericht(const cReise &trip, const Reisekostenabrechnung &result)
{
    using F = cFahrzeugbericht;
    const bool withPassengers = rulesOf(rules(trip.CreateQuery()).land).passengers;
    const QString currency = waehrungOf(trip);
    const auto unlessOverridden = [](auto cell) {
        return [=](const F &row) { return row.uebersteuerung > 0 ? Cell(u"-"_s) : cell(row); };
    };
    // A row is the driver's or a passenger's; only of him zero is shown.
    const auto km = [&](int F::*km, bool ofPassenger) {
        return unlessOverridden([=](const F &row) {
            const bool isOther = row.mitfahrerName.isEmpty() == ofPassenger;
            return Cell(
                mLookupAndFormat::FormatBetragGanzzahl(row.*km, mLookupAndFormat::ZeichenVorn, isOther)
                    .trimmed());
        });
    };
    return bericht<F>({{u"Km-Dienstlich"_s, 95, Align::Right, km(&F::kmDienstlich, false)},
                       {u"Km-Mitfahrer"_s, 120, Align::Right, km(&F::kmMitfahrer, true), {}, withPassengers},
                       {u"Mitfahrer"_s,
                        120,
                        Align::Left,
                        unlessOverridden([](const F &row) { return Cell(row.mitfahrerName); }),
                        {},
                        withPassengers},
                       {u"Pauschale %1/km"_s.arg(currency), 120, Align::Right,
                        unlessOverridden([](const F &row) { return betragCell(row.pauschale); })},
                       betrag<F>(u"Kilometergeld "_s + currency, 125,
                                 [](const F &row) { return row.kmGeld + row.uebersteuerung; }),
                       {u"Bemerkung"_s, u"1*"_s, Align::Left, &F::bemerkung}},
                      result.fahrzeugBericht);
}

Bericht reisekosten(const cReise &trip, const Reisekostenabrechnung &result)
{
    using R = cReisekosten;
    const QString currency = waehrungOf(trip);
    const auto unlessZero = [&](const QString &name, double R::*amount) {
        Spalte<R> column = betrag<R>(name + currency, 100, amount);
        column.cell = [=](const R &row) { return row.*amount == 0 ? Cell() : betragCell(row.*amount); };
        return column;
    };
    const auto count = [](const R &row) {
        return Cell(row.anzahl ? QString::number(row.anzahl) : QString());
    };
    const auto paid = [](const R &row) { // the flat rate of tickets stands once and holds for each
        return row.erstattung * (row.art == R::Pauschale ? std::max(1, row.anzahl) : 1);
    };
    Bericht table = bericht<R>({{u"Datum"_s, 82, Align::Left, &R::datum},
                                {u"Land"_s, 90, Align::Left, &R::land},
                                {u"Kostenart"_s, u"1*"_s, Align::Left, &R::kostenart},
                                {u"Anzahl"_s, 62, Align::Right, count},
                                unlessZero(u"Pauschale "_s, &R::pauschale),
                                unlessZero(u"Kürzung "_s, &R::kuerzung),
                                betrag<R>(u"Reisekosten "_s + currency, 115, paid)},
                               result.reisekosten);
    std::swap(table.rows.back()[2], table.rows.back()[3]); // "Summe" is no number of anything
    return nachTagen(std::move(table), result.reisekosten);
}

Bericht sachkosten(const cReise &trip, const Reisekostenabrechnung &result)
{
    using S = cSachkosten;
    return nachTagen(bericht<S>({{u"Datum"_s, 82, Align::Left, &S::datum},
                                 {u"Sachbezug"_s, u"1*"_s, Align::Left, &S::name},
                                 betrag<S>(u"Sachbezugswert "_s + waehrungOf(trip), 190, &S::betrag)},
                                result.sachkosten),
                     result.sachkosten);
}

// What is known of an amount in another currency.
template <class T, class Value>
std::vector<Spalte<T>> fremdwaehrung(Value value)
{
    const auto of = [=](auto cell) {
        return [=](const T &row) {
            const auto &source = value(row);
            return source.waehrung.isEmpty() ? Cell() : Cell(cell(source));
        };
    };
    return {
        {u"Gesamt FW"_s,
         90,
         Align::Right,
         of([](const auto &row) { return betragCell(row.summeFW); }),
         {},
         true,
         true},
        {u"FW"_s, 50, Align::Center, of([](const auto &row) { return Cell(row.waehrung); }), {}, true, true},
        {u"Kurs FW"_s,
         80,
         Align::Right,
         of([](const auto &row) { return kursCell(row.kurs); }),
         {},
         true,
         true}};
}

Bericht belegliste(const cReise &trip, const Reisekostenabrechnung &result)
{
    using B = cBelegliste;
    const QString currency = waehrungOf(trip);
    const auto ofReceipt = [](auto cBeleg::*member) {
        return [=](const B &row) { return Cell((*row.beleg).*member); };
    };
    std::vector<Spalte<B>> columns{{u"Datum"_s, 82, Align::Left, ofReceipt(&cBeleg::datum)},
                                   {u"BelegNr"_s, 65, Align::Left, ofReceipt(&cBeleg::belegNr)},
                                   {u"Belegart"_s, u"2*"_s, Align::Left, &B::belegArtText},
                                   betrag<B>(u"Betrag "_s + currency, 80, &B::summeSW),
                                   betrag<B>(u"Steuer "_s + currency, 80, &B::steuerBetrag),
                                   betrag<B>(u"Netto "_s + currency, 80, &B::nettoBetrag),
                                   {u"Steuer %"_s, 65, Align::Center, ofReceipt(&cBeleg::steuersatz)}};
    std::ranges::copy(fremdwaehrung<B>([](const B &row) -> const cBeleg & { return *row.beleg; }),
                      std::back_inserter(columns));
    columns.push_back({u"Zahlungsart"_s, 90, Align::Left, ofReceipt(&cBeleg::zahlungsart)});
    columns.push_back({u"Notiz"_s, u"1*"_s, Align::Left, ofReceipt(&cBeleg::notiz)});
    return bericht<B>(columns, result.belegliste);
}

Cell exportCell(const cBuchungsliste &line, const cReise &trip)
{
    const bool isTotal =
        line.zeilenArt == cBuchungsliste::Summe || line.zeilenArt == cBuchungsliste::Auszahlung;
    if (line.buchungExport)
        return {icon(u"document-export"_s), u"exportiert"_s};
    if (trip.status == cReise::Exportiert && !isTotal)
        return {icon(u"dialog-warning"_s), u"nicht exportiert"_s};
    return {};
}

Cell accountCell(const cBuchungsliste &line)
{
    if (line.zeilenArt == cBuchungsliste::Summe)
        return {};
    return line.konto ? Cell(mLookupAndFormat::FormatKontoNummer(line.konto))
                      : Cell(icon(u"dialog-warning"_s), u"kein Konto"_s);
}

Bericht buchungsliste(const cReise &trip, const Reisekostenabrechnung &result)
{
    using B = Buchungszeile;
    ErrorList errors; // without tax rates there is no tax to show
    const auto rates = ofFirm<Steuersaetze>(trip.CreateQuery(), errors);
    const std::vector<B> lines = GetBuchungszeilen(trip, result.buchungsliste, rates.get(), 2, false);
    const auto ofCosts = [](auto cell) {
        return [=](const B &line) {
            return line.zeilenArt == B::Kosten || line.zeilenArt == B::Summe ? cell(line) : Cell();
        };
    };
    const QString currency = waehrungOf(trip);
    std::vector<Spalte<B>> columns{
        {u"E"_s, 28, Align::Center, [&](const B &line) { return exportCell(line, trip); }},
        {u"Datum"_s, 88, Align::Left, &B::datum},
        {u"Buchungstext"_s, u"1*"_s, Align::Left, &B::buchungstext},
        {u"Konto"_s, 90, Align::Right, accountCell}, // nine digits
        {u"Betrag "_s + currency, 80, Align::Right, [](const B &line) { return betragCell(line.summeSW); }},
        {u"Steuer "_s + currency, 80, Align::Right,
         ofCosts([](const B &line) { return betragCell(line.steuerBetrag); })},
        {u"Netto "_s + currency, 80, Align::Right,
         ofCosts([](const B &line) { return betragCell(line.nettoBetrag()); })},
        {u"Steuer %"_s, 70, Align::Center, ofCosts([](const B &line) { return Cell(line.steuerSatz); })},
        {u"Kostenstelle1"_s, 90, Align::Right, &B::kostenstelle1, {}, true, true},
        {u"Kostenstelle2"_s, 90, Align::Right, &B::kostenstelle2, {}, true, true}};
    std::ranges::copy(fremdwaehrung<B>([](const B &line) -> const B & { return line; }),
                      std::back_inserter(columns));
    Bericht table = bericht<B>(columns, lines);
    table.columns.front().help = u"Exportiert"_s;
    table.rows.pop_back(); // its sums stand among the lines
    for (size_t row = 0; row < lines.size(); ++row) {
        for (Cell &cell : table.rows[row])
            cell.bold = lines[row].zeilenArt == B::Summe || lines[row].zeilenArt == B::Auszahlung;
    }
    return table;
}

template <auto Rows>
bool hasRows(const Reisekostenabrechnung &result)
{
    return !(result.*Rows).empty();
}

} // namespace

using Result = Reisekostenabrechnung;
const std::array<Berichtsart, 5> berichtsarten{{
    {u"Fahrzeug", hasRows<&Result::fahrzeugBericht>, fahrzeugBericht},
    {u"Reisekosten", hasRows<&Result::reisekosten>, reisekosten},
    {u"Sachkosten", hasRows<&Result::sachkosten>, sachkosten},
    {u"Belegliste", hasRows<&Result::belegliste>, belegliste},
    {u"Buchungsliste", hasRows<&Result::buchungsliste>, buchungsliste},
}};

Details GetDetailReisender(const cReise &trip)
{
    const iQueryContext context = trip.CreateQuery();
    const auto traveller = trip.fahrer.find(context);
    if (!traveller)
        return {{u"Name:"_s, trip.fahrerName}};
    return {{u"Name:"_s, trip.fahrerName},
            {u"PersonalNr:"_s, traveller->personalNr},
            {u"Status:"_s,
             cFahrer::StatusGetString(trip.fahrerStatus, traveller->geschlecht, rules(context).land)},
            {u"Straße:"_s, (traveller->strasse + u' ' + traveller->strassenNr).trimmed()},
            {u"Plz:"_s, traveller->plz},
            {u"Ort:"_s, traveller->ort}};
}

Details GetDetailFahrzeug(const cReise &trip)
{
    const iQueryContext context = trip.CreateQuery();
    const Country country = rules(context).land;
    const auto vehicle = trip.fahrzeug.find(context);
    const bool ofFirm = vehicle && trip.fahrzeugStatus == cFahrzeug::Dienst;
    const QString kind =
        cReise::FahrzeugArtGetString(ofFirm ? int(cReise::Firmenwagen) : trip.fahrzeugart, country);
    const bool hasType = vehicle && !vehicle->typ.isEmpty();

    const Kilometer parts = GetKilometer(trip);
    const Kilometer shares = mLookupAndFormat::KilometerGetAnteil(trip.kmreiseges, parts);
    const auto reading = [](int km) { return km ? QString::number(km) : QString(); };
    const auto part = [](double km, double share) {
        return u"%1 km  (%2 %)"_s.arg(
            mLookupAndFormat::FormatBetragGanzzahl(km, mLookupAndFormat::ZeichenVorn).trimmed(),
            mLookupAndFormat::FormatProzentPositiv(share / 100, 2));
    };
    return {
        {QString::fromUtf16(rulesOf(country).plate), vehicle ? vehicle->kennzeichen : QString()},
        {u"Fahrzeug:"_s, hasType ? u"%1 (%2)"_s.arg(vehicle->typ, kind) : kind},
        {u"Km-Abfahrt:"_s, reading(trip.kmreiseabfahrt)},
        {u"Km-Ankunft:"_s, reading(trip.kmreiseankunft)},
        {u"Km-Gefahren:"_s, reading(trip.kmreiseges)},
        {u"Dienstlich:"_s, part(parts.dienstlich, shares.dienstlich)},
        {u"Privat:"_s, part(parts.privat, shares.privat)},
        {u"Von/zur Arbeit:"_s, rulesOf(country).passengers ? part(parts.arbeit, shares.arbeit) : QString()}};
}
