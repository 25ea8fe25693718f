#include "business/journeys/route.h"

#include "core/datetime.h"
#include "support/installation.h"
#include "support/webserver.h"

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

static const QByteArray twoLegs =
    "<DirectionsResponse>\n <status>OK</status>\n <route><summary>A1</summary>"
    "<leg><step><distance><value>7</value></distance></step>"
    "<distance><value>1200</value><text>1,2 km</text></distance></leg>"
    "<leg><distance><value>34000</value><text>34 km</text></distance></leg></route>"
    "<route><leg><distance><value>9</value></distance></leg></route></DirectionsResponse>";

TEST(Routes, AreAsLongAsTheirLegs)
{
    const struct {
        QByteArray reply;
        std::optional<double> metres;
        QString said;
    } cases[] = {
        {twoLegs, 35200, {}},
        {"<r><status>OK</status></r>", 0, {}},
        {"<r><status/></r>", {}, u"Fehler beim laden der Map ()"_s},
        {"<r><status>OK</status><route><leg><distance/><distance><value/></distance></leg></route></r>",
         0,
         {}},
        {"<r><status>NOT_FOUND</status><route><leg><distance><value>5</value></distance></leg></route></r>",
         {},
         u"Fehler beim laden der Map (NOT_FOUND)"_s},
        {twoLegs.chopped(10), {}, u"Fehler beim Lesen der xml-Datei!"_s},
        {"Not found", {}, u"Fehler beim Lesen der xml-Datei!"_s},
    };
    for (const auto &c : cases) {
        ErrorList errors;
        EXPECT_EQ(ReadRouteXml(c.reply, errors), c.metres) << c.reply.toStdString();
        EXPECT_EQ(errors.isEmpty() ? QString() : errors.first().msg, c.said);
    }
}

TEST(Routes, AreMeasuredByTheServiceOfTheInstallation)
{
    const Strecke way{{u"3011"_s, u"Bern"_s, u"Weg 1"_s}, {{}, u"Zürich"_s, {}}, {{{}, u"Olten"_s, {}, {}}}};
    ErrorList errors;
    EXPECT_EQ(GetRouteDistance(way, errors), std::nullopt); // nobody is asked
    EXPECT_TRUE(errors.isEmpty());

    WebServer service(twoLegs);
    const InstallationSettings settings(
        u"{\"Adressen\": {\"Entfernungen\": \"%1\", \"Karte\": \"karte.example\"}}"_s.arg(service.address())
            .toUtf8());
    EXPECT_EQ(GetRouteDistance(way, errors), 35200);
    EXPECT_EQ(service.path, "/maps/api/directions/xml?origin=Weg+1,+3011+Bern&destination=Z%C3%BCrich"
                            "&waypoints=Olten+to:&sensor=false");
    EXPECT_TRUE(errors.isEmpty());
    service.status = "503 Service Unavailable";
    EXPECT_EQ(GetRouteDistance(way, errors), std::nullopt);
    ASSERT_EQ(errors.size(), 1);
    EXPECT_EQ(errors.first().msg, u"Fehler beim laden der Map"_s);

    EXPECT_EQ(GetRouteUrl(way, Routenart::Karte).scheme(), u"https");
    EXPECT_EQ(GetRouteUrl(way, Routenart::Karte).host(), u"karte.example");
}
