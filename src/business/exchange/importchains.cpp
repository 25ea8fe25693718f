#include "business/exchange/importchains.h"

#include "business/vehicles/fahrzeug.h"

#include <algorithm>
#include <numeric>

ImportChains::ImportChains(std::unique_ptr<FahrtImport> journeys, std::vector<cImportRow> &rows)
    : m_import(std::move(journeys)),
      m_departure(m_import->place(u"KmStandAbfahrt")),
      m_arrival(m_import->place(u"KmStandAnkunft"))
{
    for (const cImportRow &row : rows)
        m_journeys.push_back(journeyOf(row));
    std::vector<int> all(rows.size());
    std::iota(all.begin(), all.end(), 0);
    // Of two on one day that say no more, the file tells the order: it may begin with the newest one. Titles
    // and sums have no day.
    const auto hasDay = [](const Journey &journey) { return journey.start.isValid(); };
    const auto first = std::ranges::find_if(m_journeys, hasDay);
    const auto last = std::ranges::find_if(m_journeys.rbegin(), m_journeys.rend(), hasDay);
    if (first != m_journeys.end() && last->start < first->start)
        std::ranges::reverse(all);
    for (const int row : all)
        m_chains[m_journeys[row].vehicle].push_back(row);
    for (auto &[vehicle, chain] : m_chains) {
        keepPlaces(rows, chain);
        std::ranges::stable_sort(chain, [this](int a, int b) { return isBefore(a, b); });
        mark(rows, chain);
    }
}

ImportChains::Journey ImportChains::journeyOf(const cImportRow &row)
{
    ErrorList errors; // are told when it is saved
    const auto vehicle = m_import->vehicle(row, errors);
    return {row.field,
            !vehicle           ? QString()
            : vehicle->isNew() ? vehicle->kennzeichen + u'\n'
                               : QString::number(vehicle->fahrzeug_id),
            m_import->start(row, errors).value_or(QDateTime()),
            m_import->readings(row, errors).value_or(FahrtImport::Readings())};
}

// One whose day is mistyped starts with the one before it.
void ImportChains::keepPlaces(const std::vector<cImportRow> &rows, const Chain &chain)
{
    QDateTime before;
    for (const int row : chain) {
        QDateTime &start = m_journeys[row].start;
        if (!start.isValid() && m_import->hasDay(rows[row]))
            start = before;
        if (start.isValid())
            before = start;
    }
}

bool ImportChains::isBefore(int row, int other) const
{
    const Journey &a = m_journeys[row], &b = m_journeys[other];
    if (a.start != b.start)
        return a.start < b.start;
    const auto reading = [](const Journey &journey) {
        return journey.readings.departure.value_or(journey.readings.arrival.value_or(0));
    };
    return reading(a) < reading(b);
}

// An arrival that is entered moves the departure, and the other two move the arrival.
void ImportChains::compute(cImportRow &row, const FahrtImport::Readings &before,
                           FahrtImport::Readings &readings) const
{
    auto &[departure, arrival, distance] = readings;
    if (!departure || !arrival || !distance)
        return;
    const bool isArrival = departure == before.departure && arrival != before.arrival;
    const bool isOther = departure != before.departure || distance != before.distance;
    if (isArrival && *arrival >= *distance) {
        departure = *arrival - *distance;
        row.field[m_departure] = mInteger::ConvertIntegerToString(*departure);
    } else if (!isArrival && isOther) {
        arrival = *departure + *distance;
        row.field[m_arrival] = mInteger::ConvertIntegerToString(*arrival);
    }
}

void ImportChains::mark(std::vector<cImportRow> &rows, const Chain &chain) const
{
    std::optional<double> reached;
    for (const int place : chain) {
        cImportRow &row = rows[place];
        if (!row.wrong.isEmpty())
            row.wrong.clear();
        if (!row.checked)
            continue;
        const auto &[departure, arrival, distance] = m_journeys[place].readings;
        if (departure && reached && std::round(*departure) != std::round(*reached))
            row.wrong << m_departure;
        if (departure && arrival && *arrival < *departure)
            row.wrong << m_arrival;
        const std::optional<double> from = departure ? departure : reached;
        reached = arrival ? arrival : from && distance ? std::optional(*from + *distance) : std::nullopt;
    }
}

void ImportChains::change(std::vector<cImportRow> &rows, int row)
{
    Journey journey = journeyOf(rows[row]);
    compute(rows[row], m_journeys[row].readings, journey.readings);
    journey.texts = rows[row].field;
    if (!journey.start.isValid() && m_import->hasDay(rows[row]))
        journey.start = m_journeys[row].start;
    Chain &left = m_chains[m_journeys[row].vehicle];
    left.erase(std::ranges::find(left, row));
    mark(rows, left);
    m_journeys[row] = std::move(journey);
    Chain &entered = m_chains[m_journeys[row].vehicle];
    entered.insert(std::ranges::upper_bound(entered, row, [this](int a, int b) { return isBefore(a, b); }),
                   row);
    mark(rows, entered);
}

bool ImportChains::renew(std::vector<cImportRow> &rows) const
{
    const auto isSame = [](const Journey &journey, const cImportRow &row) {
        return journey.texts == row.field;
    };
    if (!std::ranges::equal(m_journeys, rows, isSame))
        return false;
    for (const auto &[vehicle, chain] : m_chains)
        mark(rows, chain);
    return true;
}

std::vector<int> ImportChains::order() const
{
    std::vector<int> all;
    for (const auto &[vehicle, chain] : m_chains)
        all.insert(all.end(), chain.begin(), chain.end());
    return all;
}
