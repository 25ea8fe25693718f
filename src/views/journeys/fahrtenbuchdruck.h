// The logbook on paper: as a list, and as the tax office wants it.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "business/vehicles/kilometer.h"
#include "forms/formdata.h"
#include "views/journeys/filterfahrt.h"

// The journeys that the filter lets through, of all these vehicles.
cFormData GetFahrtenbuch(const cFilterFahrt &filter, const std::vector<cFahrzeug> &vehicles,
                         ErrorList &errors);

// For each vehicle a document with its journeys, and with their earlier versions.
std::vector<cFormData> GetFahrtenbuecher(cFilterFahrt &filter, const std::vector<cFahrzeug> &vehicles,
                                         ErrorList &errors);

void addKilometer(Kilometer &sums, const cFahrt &journey);
