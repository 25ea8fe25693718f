#include "business/journeys/route.h"

#include "core/appdefines.h"
#include "core/datetime.h"
#include "core/joinparts.h"
#include "core/text.h"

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

static QString mapUrl(const Strecke &way)
{
    QString destination;
    for (const cZwischenziel &stop : way.zwischenziel)
        destination += onMap(stop) + u"+to:"_s;
    return mAppDefinesGlobal::GetVersionString(AppText::Map) + u"/maps?f=d&source=s_d&saddr="_s +
           onMap(way.start) + u"&daddr="_s + destination + onMap(way.ziel) + u"&ie=UTF8"_s;
}

static QString timetableUrl(const Strecke &way, const QDateTime &departure)
{
    QString url =
        mAppDefinesGlobal::GetVersionString(AppText::Timetable) +
        u"/bin/query.exe/dn?queryPageDisplayed=yes&REQ0JourneyStopsS0G="_s + inTimetable(way.start) +
        u"&REQ0JourneyStopsS0ID=&REQ0JourneyStopsS0A=7&REQ0JourneyStopsZ0G="_s + inTimetable(way.ziel) +
        u"&REQ0JourneyStopsZ0ID=&REQ0JourneyStopsZ0A=7&REQ0JourneyStops1.0G="_s +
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
