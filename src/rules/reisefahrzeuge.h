// The kinds of vehicles that people make their trips with.
#pragma once

#include "rules/rules.h"

#include <span>

struct Reisefahrzeug {
    const char16_t *name;
    int kilometer = 0; // the type of the mileage rate, 0 for none
    int mitfahrer = 0; // for a passenger
    bool byWeight = false;
};

std::span<const Reisefahrzeug> reisefahrzeuge(Country country); // by their numbers
