// What lists and reports call the codes of a trip.
#pragma once

#include "core/menulist.h"
#include "rules/rules.h"

#include <QDate>

class cReise;
struct cTagespauschale;
struct cZwischenziel;

namespace mLookupAndFormat {

// How long a day of a trip was, as Germany counts it; the other countries don't.
QString LookupAbwesenheitName(int abwesenheit, QDate day, Country country);
cMenuList AbwesenheitGetMenulist(QDate von, QDate bis, Country country); // for a trip from one day to another
QString ReiseUebernachtungArtString(int art);                            // as cVorgabenAllgemein::Berechnung

} // namespace mLookupAndFormat

QString MomentText(const QDateTime &moment); // "05.03.2017 08:00", or empty

QString GetZwischenzieleText(const QList<cZwischenziel> &stops); // on paper: a line for each
// When the border was crossed; empty where the firm's country doesn't ask for it.
QString GetGrenzeText(const cReise &trip, QDateTime cTagespauschale::*border);

// "ReiseNr. 17-004, Messe, Reisezeitraum: 05.03.2017 08:00 - 06.03.2017 18:30, Reisende(r): Anna Muster"
QString GetReiseTitel(const cReise &trip);
QString GetReiseKurztitel(const cReise &trip);
