// The columns of a trip's journeys.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/listcolumns.h"

std::vector<ListColumn<cFahrt>> fahrtspalten();
