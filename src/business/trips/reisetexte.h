// What lists and reports call the codes of a trip.
#pragma once

#include "core/menulist.h"
#include "rules/rules.h"

#include <QDate>

namespace mLookupAndFormat {

// How long a day of a trip was, as Germany counts it; the other countries don't.
QString LookupAbwesenheitName(int abwesenheit, QDate day, Country country);
cMenuList AbwesenheitGetMenulist(QDate von, QDate bis, Country country); // for a trip from one day to another
QString ReiseUebernachtungArtString(int art);                            // as cVorgabenAllgemein::Berechnung

} // namespace mLookupAndFormat
