// The pages on the web that show a way: a map, and the timetable of public transport. Pages open them in the
// browser.
//
//     QDesktopServices::openUrl(GetRouteUrl(trip.strecke, Routenart::Fahrplan, trip.datumvon));
#pragma once

#include "business/journeys/strecke.h"

#include <QDateTime>
#include <QUrl>

enum class Routenart { Karte, Fahrplan };

QUrl GetRouteUrl(const Strecke &strecke, Routenart art, const QDateTime &abfahrt = {});
