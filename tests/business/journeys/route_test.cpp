#include "business/journeys/route.h"

#include "core/datetime.h"

#include <gtest/gtest.h>

static QString url(const Strecke &way, Routenart kind, const QDateTime &departure = {})
{
    const QString all = GetRouteUrl(way, kind, departure).toString(QUrl::FullyEncoded);
    return all.mid(all.indexOf(u'/', 8));
}

TEST(Routes, LeadOverTheirStops)
{
    const Strecke way{{u"3011"_s, u"Bern"_s, u"Bahnhofplatz 1"_s},
                      {u"-"_s, u"Zürich"_s, u"A&B #2"_s},
                      {{{}, u"Olten"_s, {}, u"Kaffee"_s}, {u"5000"_s, u"Aarau"_s, {}, {}}}};
    EXPECT_EQ(url(way, Routenart::Karte),
              u"/maps?f=d&source=s_d&saddr=Bahnhofplatz+1,+3011+Bern&daddr=Olten+to:5000+Aarau+to:A%26B+%232,"
              "+Z%C3%BCrich&ie=UTF8");
    EXPECT_EQ(
        url(way, Routenart::Fahrplan),
        u"/bin/query.exe/dn?queryPageDisplayed=yes&REQ0JourneyStopsS0G=3011%20Bern%2C%20Bahnhofplatz%201"
        "&REQ0JourneyStopsS0ID=&REQ0JourneyStopsS0A=7&REQ0JourneyStopsZ0G=Z%FCrich%2C%20A%26B%20%232"
        "&REQ0JourneyStopsZ0ID=&REQ0JourneyStopsZ0A=7&REQ0JourneyStops1.0G=Olten"
        "&start=%BB%A0Verbindung+suchen#focus");
    EXPECT_TRUE(url({}, Routenart::Fahrplan, mDateTime::moment({2024, 5, 1}, QTime(8, 5)))
                    .contains(u"&REQ0JourneyStops1.0G=&REQ0JourneyStops1.0A=1&REQ0JourneyDate="));
}
