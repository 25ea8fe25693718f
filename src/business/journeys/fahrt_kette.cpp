// The chain of a vehicle's journeys by the readings of the odometer.
#include "business/journeys/fahrt.h"

#include <QSet>

static Selection chain(RowId vehicle, const QString &order)
{
    return {.where = u"Fahrzeug_id = ? AND "_s + cFahrt::inLogbook(), .values = {vehicle}, .order = order};
}

static cFahrt::Fahrt placeInChain(const iQueryContext &context, ErrorList &errors, Selection selection,
                                  size_t place)
{
    selection.most = int(place) + 1;
    std::vector<cFahrt> journeys = list<cFahrt>(context, errors, selection);
    return journeys.size() > place ? std::make_shared<cFahrt>(std::move(journeys[place])) : nullptr;
}

cFahrt::Fahrt cFahrt::GetErsteFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug)
{
    return placeInChain(context, errors, chain(fahrzeug, u"KmStandAnkunft"_s), 0);
}

cFahrt::Fahrt cFahrt::GetLetzteFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug)
{
    return placeInChain(context, errors, chain(fahrzeug, u"-KmStandAnkunft"_s), 0);
}

cFahrt::Fahrt cFahrt::GetVorletzteFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug)
{
    return placeInChain(context, errors, chain(fahrzeug, u"-KmStandAnkunft"_s), 1);
}

cFahrt::Fahrt cFahrt::GetPreviousFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug,
                                       int kmStand)
{
    Selection selection = chain(fahrzeug, {});
    selection.narrow(u"KmStandAnkunft = ?"_s, {kmStand});
    return only<cFahrt>(context, errors, selection);
}

cFahrt::Fahrt cFahrt::GetNextFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug,
                                   int kmStand)
{
    Selection selection = chain(fahrzeug, {});
    selection.narrow(u"KmStandAbfahrt = ?"_s, {kmStand});
    return only<cFahrt>(context, errors, selection);
}

bool cFahrt::IsErsteFahrt() const
{
    ErrorList errors;
    const Fahrt first = GetErsteFahrt(CreateQuery(), errors, fahrzeug.key());
    return first && first->GetRowID() == GetRowID();
}

bool cFahrt::IsLetzteFahrt() const
{
    ErrorList errors;
    const Fahrt last = GetLetzteFahrt(CreateQuery(), errors, fahrzeug.key());
    return last && last->GetRowID() == GetRowID();
}

bool cFahrt::SindLetzteFahrten(const iQueryContext &context, const std::vector<RowId> &journeys)
{
    const QString chain =
        u"SELECT _rowid, Gedruckt FROM FAHRT WHERE Fahrzeug_id = (SELECT Fahrzeug_id FROM FAHRT WHERE "
        "_rowid = ?1) AND Fahrzeug_id NOT IN (SELECT Fahrzeug_id FROM FAHRZEUG WHERE Historisch AND "
        "Firma_id = ?2) AND Firma_id = ?2 AND %1 ORDER BY KmStandAnkunft DESC"_s.arg(inLogbook());
    QSet<RowId> wanted(journeys.begin(), journeys.end());
    while (!wanted.isEmpty()) {
        Statement lastFirst = context.GetDB().prepare(chain);
        lastFirst.bindAll({*wanted.begin(), context.GetFirmaID()});
        const qsizetype before = wanted.size();
        while (lastFirst.next() && wanted.remove(lastFirst.integer(0)))
            if (lastFirst.flag(1))
                return false;
        if (wanted.size() == before)
            return false;
    }
    return true;
}

// Earlier versions keep their number when the journey is deleted, and must not become those of the next one.
std::optional<int> cFahrt::GetNewFahrtID(const iQueryContext &context, RowId fahrzeug)
{
    const Rows highest = context.GetDB().select(
        u"SELECT MAX(IFNULL((SELECT MAX(Fahrt_id) FROM FAHRT WHERE Fahrzeug_id = ?1 AND Firma_id = ?2), 0), "
        "IFNULL((SELECT MAX(Fahrt_id) FROM FAHRTPROTOKOLL WHERE Fahrzeug_id = ?1 AND Firma_id = ?2), 0))"_s,
        {fahrzeug, context.GetFirmaID()});
    return highest.ok() ? std::optional(highest.first().value(0).toInt() + 1) : std::nullopt;
}

QDateTime cFahrt::GetLastDateFahrt(const iQueryContext &context, RowId fahrzeug)
{
    ErrorList errors;
    const auto latest = list<cFahrt>(
        context, errors,
        {.where = u"Fahrzeug_id = ?"_s, .values = {fahrzeug}, .order = u"-DatumBis"_s, .most = 1});
    return latest.empty() ? QDateTime() : latest.front().datumbis;
}
