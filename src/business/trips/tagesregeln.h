// What the user may enter for a day of a trip, by the rules that hold for the firm and by what the day says
// already:
//
//     const Tagesregeln regeln = dayRules(rules(context).land, trip, day);
//     CBFrueh.setEnabled(regeln.fruehstueck);
//
// Only a change by the user makes what is forced come true: followDayRules().
#pragma once

#include "business/trips/reise.h"

struct Tagesregeln {
    bool fruehstueck = true, mahlzeiten = true; // the meals that were provided
    bool kuerzungsart = false;                  // asks how they count …
    bool sachbezug = false, kuerzung = false;   // … as benefits in kind, or taken from the day's allowance
    std::optional<bool> immerKuerzung = {};     // there is no choice
    bool laender = false;
    bool uePauschale = false; // the allowance for the night may be withheld
    bool abwesenheit = false;
    bool grenzeHin = false, grenzeZurueck = false;
    bool operator==(const Tagesregeln &) const = default;
};

// Where provided meals are benefits in kind, which only employees have, or reduce the day's allowance.
void setKuerzungsart(Tagesregeln &rules, const cReise &trip, const cTagespauschale &day);

Tagesregeln dayRules(Country country, const cReise &trip, size_t day);
void followDayRules(Country country, cReise &trip, size_t day);

// What the user enters for these days, with all that follows from it.
void changeDays(Country country, cReise &trip, const std::vector<int> &days,
                const std::function<void(cTagespauschale &)> &enter, ErrorList &errors);

// When the border was crossed on a trip abroad, by the first day there that says so. Only Austria asks for
// it.
QDateTime GetGrenzuebertritt(const cReise &trip, QDateTime cTagespauschale::*border);

// The country of the meals; that of the night follows it. A day at home crosses no border.
void setVerpflegungsland(Country country, cTagespauschale &day, const QString &land);
