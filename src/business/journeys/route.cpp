#include "business/journeys/route.h"

#include "core/appdefines.h"
#include "core/datetime.h"
#include "core/download.h"
#include "core/joinparts.h"
#include "core/text.h"

#include <QXmlStreamReader>

static QString server(AppText service)
{
    const QString address = mAppDefinesGlobal::GetVersionString(service);
    return address.isEmpty() || address.contains(u"://"_s) ? address : u"https://"_s + address;
}

// What is missing may stand there as "-".
static QString entered(const QString &part)
{
    return part == u'-' ? QString() : part;
}

// Of an address or a stop: "Bahnhofplatz+1,+3011+Bern".
template <typename Place>
static QString onMap(const Place &place)
{
    const QString street = entered(place.strasse);
    QStringList parts;
    for (const QString &part :
         {street.isEmpty() ? street : street + u',', entered(place.plz), entered(place.ort)}) {
        if (!part.isEmpty())
            parts << QString::fromLatin1(QUrl::toPercentEncoding(part, ",")).replace(u"%20"_s, u"+"_s);
    }
    return parts.join(u'+');
}

// The timetable knows no Unicode.
static QString encoded(const QString &text)
{
    return QString::fromLatin1(mString::EncodeString(text, mString::IsoLatin1).toPercentEncoding());
}

template <typename Place>
static QString inTimetable(const Place &place)
{
    return encoded(joinParts(
        {QStringList{entered(place.plz), entered(place.ort)}.join(u' ').trimmed(), entered(place.strasse)}));
}

static QString stopsOnMap(const Strecke &way)
{
    QString stops;
    for (const cZwischenziel &stop : way.zwischenziel)
        stops += onMap(stop) + u"+to:"_s;
    return stops;
}

static QString mapUrl(const Strecke &way)
{
    return server(AppText::Map) + u"/maps?f=d&source=s_d&saddr="_s + onMap(way.start) + u"&daddr="_s +
           stopsOnMap(way) + onMap(way.ziel) + u"&ie=UTF8"_s;
}

static QString timetableUrl(const Strecke &way, const QDateTime &departure)
{
    QString url =
        server(AppText::Timetable) + u"/bin/query.exe/dn?queryPageDisplayed=yes&REQ0JourneyStopsS0G="_s +
        inTimetable(way.start) + u"&REQ0JourneyStopsS0ID=&REQ0JourneyStopsS0A=7&REQ0JourneyStopsZ0G="_s +
        inTimetable(way.ziel) + u"&REQ0JourneyStopsZ0ID=&REQ0JourneyStopsZ0A=7&REQ0JourneyStops1.0G="_s +
        inTimetable(way.zwischenziel.value(0));
    if (departure.isValid())
        url += u"&REQ0JourneyStops1.0A=1&REQ0JourneyDate="_s +
               encoded(QLocale().toString(departure.date(), QLocale::ShortFormat)) + u"&REQ0JourneyTime="_s +
               encoded(mDateTime::TimeText(departure.time()));
    return url + u"&start=%BB%A0Verbindung+suchen#focus"_s;
}

QUrl GetRouteUrl(const Strecke &strecke, Routenart art, const QDateTime &abfahrt)
{
    return QUrl(art == Routenart::Karte ? mapUrl(strecke) : timetableUrl(strecke, abfahrt));
}

std::optional<double> GetRouteDistance(const Strecke &strecke, ErrorList &errors)
{
    const QString service = server(AppText::Directions);
    if (service.isEmpty())
        return {};
    const auto reply =
        download(service + u"/maps/api/directions/xml?origin="_s + onMap(strecke.start) + u"&destination="_s +
                 onMap(strecke.ziel) + u"&waypoints="_s + stopsOnMap(strecke) + u"&sensor=false"_s);
    if (reply && !reply->isEmpty())
        return ReadRouteXml(*reply, errors);
    fail(errors, u"Fehler beim laden der Map"_s);
    return {};
}

template <typename Visit>
static void visitElements(QXmlStreamReader &xml, QStringView name, Visit visit)
{
    while (xml.readNextStartElement()) {
        if (sameText(xml.name(), name))
            visit();
        else
            xml.skipCurrentElement();
    }
}

// The status comes first, and then the route with its legs. The steps of a leg have distances of their own.
std::optional<double> ReadRouteXml(const QByteArray &reply, ErrorList &errors)
{
    QXmlStreamReader xml(reply);
    QString status = u"OK"_s;
    double distance = 0;
    const auto addDistance = [&] {
        if (!xml.readNextStartElement())
            return;
        distance += xml.readElementText(QXmlStreamReader::IncludeChildElements).toDouble();
        xml.skipCurrentElement();
    };
    xml.readNextStartElement(); // whatever its name is
    for (int place = 0; xml.readNextStartElement(); ++place) {
        if (place == 0 && sameText(xml.name(), u"status"))
            status = xml.readElementText(QXmlStreamReader::IncludeChildElements);
        else if (place == 1)
            visitElements(xml, u"leg", [&] { visitElements(xml, u"distance", addDistance); });
        else
            xml.skipCurrentElement();
    }
    while (!xml.atEnd()) // what follows shows a damaged reply
        xml.readNext();
    if (xml.hasError())
        fail(errors, u"Fehler beim Lesen der xml-Datei!"_s);
    else if (!sameText(status, u"OK"))
        fail(errors, u"Fehler beim laden der Map (%1)"_s.arg(status));
    else
        return distance;
    return {};
}
