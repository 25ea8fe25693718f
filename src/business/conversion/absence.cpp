#include "business/conversion/delivered.h"
#include "business/firm/firma.h"
#include "business/trips/reise.h"
#include "core/progress.h"

#include <algorithm>

static const QString unknown =
    u"UPDATE TAGESPAUSCHALE SET Abwesenheit = ? WHERE _rowid = ? AND Abwesenheit IS NULL"_s;

static bool setAbsences(std::span<cReise> trips, ErrorList &errors)
{
    const qsizetype before = errors.size();
    if (!cReise::LoadAbrechnungen(trips, errors))
        return false;
    for (const cReise &trip : trips) {
        const QList<int> absences = trip.GetAbwesenheiten(errors);
        for (qsizetype day = 0; day < absences.size(); ++day) {
            if (!trip.GetDB().execute(unknown, {std::max(absences[day], 0), trip.tagespauschalen[day].rowID}))
                return trip.GetDB().addError(errors);
        }
    }
    return errors.size() == before;
}

bool mConvertDatabase::SetAbwesenheiten(ErrorList &errors)
{
    for (const RowId firm : cFirma::GetListRowID(iQueryContext(), errors)) {
        std::vector<cReise> trips = list<cReise>(
            iQueryContext(firm), errors,
            {.where =
                 u"Reise_id IN (SELECT Reise_id FROM TAGESPAUSCHALE WHERE Firma_id = ? AND Abwesenheit IS NULL)"_s,
             .values = {firm}});
        const bool done = runWithProgress({.maximum = qsizetype(trips.size())}, [&](Progress &progress) {
            for (std::span left(trips); !left.empty();) {
                const size_t atOnce = std::min<size_t>(500, left.size());
                if (!setAbsences(left.first(atOnce), errors))
                    return false;
                progress.step(atOnce);
                left = left.subspan(atOnce);
            }
            return true;
        });
        if (!done)
            return false;
    }
    // Where they don't count, and where trips are not settled.
    Database &business = iQueryContext().GetDB();
    return business.execute(u"UPDATE TAGESPAUSCHALE SET Abwesenheit = 0 WHERE Abwesenheit IS NULL"_s) ||
           business.addError(errors);
}
