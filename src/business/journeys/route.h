// The pages on the web that show a way: a map, and the timetable of public transport. Pages open them in the
// browser.
//
//     QDesktopServices::openUrl(GetRouteUrl(trip.strecke, Routenart::Fahrplan, trip.datumvon));
#pragma once

#include "business/journeys/strecke.h"
#include "core/errors.h"

#include <QDateTime>
#include <QUrl>
#include <optional>

enum class Routenart { Karte, Fahrplan };

QUrl GetRouteUrl(const Strecke &strecke, Routenart art, const QDateTime &abfahrt = {});

// The length of the way over its stops, in metres, as a service on the web knows it: a setting of the
// installation names it. Nothing without one, or after a failure.
std::optional<double> GetRouteDistance(const Strecke &strecke, ErrorList &errors);
std::optional<double> ReadRouteXml(const QByteArray &reply, ErrorList &errors); // of that service
