// The logbook on paper, as the tax office wants it: for each vehicle a document with its journeys, and with
// their earlier versions.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "business/vehicles/kilometer.h"
#include "forms/formdata.h"
#include "views/journeys/filterfahrt.h"

// The filter chooses among the journeys of each vehicle.
std::vector<cFormData> GetFahrtenbuecher(cFilterFahrt &filter, const std::vector<cFahrzeug> &vehicles,
                                         ErrorList &errors);

void addKilometer(Kilometer &sums, const cFahrt &journey);
