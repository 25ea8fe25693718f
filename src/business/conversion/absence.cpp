#include "business/conversion/delivered.h"
#include "business/firm/firma.h"
#include "business/trips/reise.h"
#include "core/progress.h"

#include <algorithm>
#include <map>

static bool setAbsences(std::span<cReise> trips, ErrorList &errors)
{
    const qsizetype before = errors.size();
    if (!cReise::LoadAbrechnungen(trips, errors))
        return false;
    std::map<int, QStringList> days; // that were so long
    for (const cReise &trip : trips) {
        const QList<int> absences = trip.GetAbwesenheiten(errors).tage;
        for (qsizetype day = 0; day < absences.size(); ++day)
            days[std::max(absences[day], 0)] << QString::number(trip.tagespauschalen[day].rowID);
    }
    Database &business = iQueryContext().GetDB();
    for (const auto &[absence, rows] : days) {
        if (!business.execute(
                u"UPDATE TAGESPAUSCHALE SET Abwesenheit = %1 WHERE Abwesenheit IS NULL AND _rowid IN (%2)"_s
                    .arg(QString::number(absence), rows.join(u','))))
            return business.addError(errors);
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
