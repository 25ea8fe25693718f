#include "business/trips/reisekilometer.h"

#include "business/journeys/fahrt.h"

#include <gtest/gtest.h>

using Km = Reisekilometer;

static void PrintTo(const Km &km, std::ostream *out)
{
    *out << km.abfahrt << '-' << km.ankunft << ": " << km.gefahren << ", " << km.privat << ", " << km.arbeit;
}

TEST(ReisekilometerTest, WhatWasNotEnteredFollows)
{
    const auto typed = [](void (Km::*left)()) { return [left](Km &km) { (km.*left)(); }; };
    const auto departure = typed(&Km::abfahrtGeaendert), arrival = typed(&Km::ankunftGeaendert);
    const auto ofPrivate = typed(&Km::privatGeaendert), toWork = typed(&Km::arbeitGeaendert);
    const auto driven = [](bool readings) { return [=](Km &km) { km.gefahrenGeaendert(readings); }; };
    const struct Case {
        const char *name;
        Km before;
        std::function<void(Km &)> change;
        Km after;
    } cases[] = {
        {"departure alone", {1000}, departure, {1000, 1000}},
        {"departure before a later arrival", {1000, 1250}, departure, {1000, 1250, 250}},
        {"departure with kilometres", {1000, 1250, 300}, departure, {1000, 1300, 300}},
        {"departure corrected", {1200, 1250, 0, 80}, departure, {1200, 1250, 50}},
        {"arrival too low", {1000, 900, 50, 20}, arrival, {1000, 0, 0, 20}},
        {"arrival", {1000, 1250, 0}, arrival, {1000, 1250, 250}},
        {"arrival corrected", {1000, 1010, 250, 80}, arrival, {1000, 1010, 10}},
        {"driven with readings", {1000, 0, 300}, driven(true), {1000, 1300, 300}},
        {"driven without readings", {0, 0, 300}, driven(false), {0, 0, 300}},
        {"more private than driven", {0, 0, 100, 120, 10}, ofPrivate, {0, 0, 100, 0, 10}},
        {"private with work", {0, 0, 100, 60, 50}, ofPrivate, {0, 0, 100, 0, 50}},
        {"work with private", {0, 0, 100, 60, 50}, toWork, {0, 0, 100, 60, 0}},
        {"never less than nothing on business", {0, 0, 100, 60, 50}, driven(false), {0, 0, 100, 60, 0}},
    };
    for (const Case &c : cases) {
        Km km = c.before;
        c.change(km);
        EXPECT_EQ(km, c.after) << c.name;
    }
}

TEST(ReisekilometerTest, JourneysGiveTheirReadingsAndKinds)
{
    std::vector<cFahrt> journeys(2, cFahrt(iQueryContext(1)));
    journeys[0].kmstandabfahrt = 10000;
    journeys[0].kmstandankunft = journeys[1].kmstandabfahrt = 10120;
    journeys[1].kmstandankunft = 10200;
    journeys[0].art = cFahrt::Dienstlich;
    journeys[1].art = cFahrt::Privat;
    Km km;
    km.uebernehmen(journeys, {});
    EXPECT_EQ(km, (Km{10000, 10200, 200, 80}));
    km.privat = 30;
    km.uebernehmen(journeys, {});
    EXPECT_EQ(km.privat, 30) << "as it was entered";
    km.uebernehmen({}, {});
    EXPECT_EQ(km, Km());

    km.uebernehmen(journeys, {});
    km.uebernehmen({journeys[0]}, journeys);
    EXPECT_EQ(km, (Km{10000, 10120, 120})) << "the private one has gone";
}

TEST(ReisekilometerTest, PassengersRideAlongOnBusinessOnly)
{
    const auto limited = [](const Km &km, cMitfahrer passenger) {
        km.begrenzen(passenger);
        return passenger;
    };
    const Km km{0, 0, 100, 30};
    EXPECT_EQ(limited(km, {u"A"_s, u"90"_s, u"80"_s}), (cMitfahrer{u"A"_s, u"70"_s, u"0"_s}));
    EXPECT_EQ(limited(km, {u"A"_s, u"50"_s, u"80"_s}), (cMitfahrer{u"A"_s, u"50"_s, u"80"_s}));
    EXPECT_EQ(limited({0, 0, 100, 80, 50}, {u"A"_s, u"9"_s, u"-"_s}), (cMitfahrer{u"A"_s, u"0"_s, u"-"_s}));
}
