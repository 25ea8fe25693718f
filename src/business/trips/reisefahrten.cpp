#include "business/trips/reisefahrten.h"

std::vector<cFahrt> GetReiseFahrten(const cReise &trip, ErrorList &errors)
{
    QList<RowId> numbers;
    for (const cReiseFahrt &link : trip.reisefahrten)
        numbers << link.fahrt_id;
    if (numbers.isEmpty() || !trip.fahrzeug.isSet())
        return {};
    Selection journeys{.where = u"Fahrzeug_id = ? AND "_s + cFahrt::inLogbook(),
                       .values = {trip.fahrzeug.key()},
                       .order = u"Fahrt_id"_s};
    journeys.among(u"Fahrt_id"_s, numbers);
    return list<cFahrt>(trip.CreateQuery(), errors, journeys);
}

static bool isIn(const std::vector<cFahrt> &journeys, RowId id)
{
    return std::ranges::any_of(journeys, [=](const cFahrt &journey) { return journey.GetRowID() == id; });
}

void SetReiseFahrten(cReise &trip, const std::vector<cFahrt> &before, const std::vector<cFahrt> &now)
{
    std::erase_if(trip.belege, [&](const auto &receipt) {
        const RowId journey = receipt->source == cBeleg::FAHRT ? receipt->source_id : 0;
        const bool leaves = isIn(before, journey) && !isIn(now, journey);
        if (leaves)
            trip.deleteBeleg << receipt->GetRowID();
        return leaves;
    });
    std::vector<cReiseFahrt> links;
    for (const cFahrt &journey : now) {
        const auto isLink = [&](const cReiseFahrt &link) {
            return link.fahrt_id == journey.fahrt_id && link.fahrzeug_id == trip.fahrzeug.key();
        };
        const auto known = std::ranges::find_if(trip.reisefahrten, isLink);
        links.push_back(known != trip.reisefahrten.end()
                            ? *known
                            : cReiseFahrt{.fahrt_id = journey.fahrt_id, .fahrzeug_id = trip.fahrzeug.key()});
    }
    trip.reisefahrten = std::move(links);
}

bool Fahrtenwahl::has(RowId journey) const
{
    return isIn(fahrten, journey);
}

Selection Fahrtenwahl::offered(const QString &text) const
{
    Selection journeys =
        matching(cFahrt::conditions(),
                 {{u"fahrzeuge"_s, QVariant::fromValue(QList<RowId>{fahrzeug})}, {u"auswahltext"_s, text}},
                 u"Fahrt_id"_s);
    if (von.isValid() && bis.isValid()) // or without times on these days
        journeys.narrow(u"(DatumVon >= ? AND DatumBis <= ?) OR (DatumVon = ? AND DatumBis <= ?)"_s,
                        {von, bis, mDateTime::moment(von.date()), mDateTime::moment(bis.date())});
    return journeys;
}

std::set<RowId> GetVergebeneFahrten(const iQueryContext &context, ErrorList &errors,
                                    const Fahrtenwahl &choice)
{
    Selection journeys = choice.offered();
    journeys.narrow(
        u"EXISTS (SELECT 1 FROM REISEFAHRT l WHERE l.Fahrt_id = FAHRT.Fahrt_id AND l.Fahrzeug_id = "
        "FAHRT.Fahrzeug_id AND l.Firma_id = FAHRT.Firma_id AND l.Reise_id <> ?)"_s,
        {choice.reise});
    const QList<RowId> taken = rowIds(context, errors, tableOf<cFahrt>(context), journeys);
    return {taken.begin(), taken.end()};
}
