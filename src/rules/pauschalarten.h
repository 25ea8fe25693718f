// The kinds of flat rates, the types within each, and their names.
#pragma once

#include "core/menulist.h"
#include "rules/rules.h"

struct Pauschalart {
    enum Art { Sachbezug = 1, Kilometer, Inland, Ausland, Kuerzung, Verkehr };
    enum Mahlzeit { Fruehstueck = 1, Mittagessen, Abendessen }; // types of reductions and benefits in kind

    static QString ArtGetString(int art, Country country); // empty for a kind that the country doesn't have
    static cMenuList ArtGetMenuList(Country country);
    static cMenuList GetMenuList(int art, Country country); // the types of a kind
    static cMenuList OEVGetMenuList();                      // public-transport tickets
    static cMenuList EigenbelegGetMenuList();               // own receipts, the usual kind first
    static QString CHGetNameEigenbeleg(int typ);            // short, for where receipts are entered
};
