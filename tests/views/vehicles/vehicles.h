// A firm's pages of drivers, vehicles and inspections that are due.
#pragma once

#include "content/listpage.h"
#include "support/page.h"
#include "views/vehicles/fahrerbearbeiten.h"
#include "views/vehicles/fahrerverwaltung.h"
#include "views/vehicles/fahrzeugbearbeiten.h"
#include "views/vehicles/fahrzeugstapelbearbeiten.h"
#include "views/vehicles/fahrzeugverwaltung.h"
#include "views/vehicles/tuevdurchfuehren.h"

using VehiclePages = PagesOf<>;
