// The columns of the logbook. In a window of 1280 pixels there is room for those that are shown at first, and
// for those of its log when the vehicles are hidden.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/listcolumns.h"

std::vector<ListColumn<FahrtZeile>> fahrtenbuchspalten(bool sortable = false, bool ofVersions = false);
