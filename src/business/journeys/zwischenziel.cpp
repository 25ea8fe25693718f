#include "business/journeys/zwischenziel.h"

// The four texts of each stop stand one behind the other with "\" between them; "-" is a missing postcode,
// place or street.
static constexpr QChar stopSeparator = u'\\';
static const QString missingPart = u"-"_s;

QString cZwischenziel::GetZwischenziel(const QList<cZwischenziel> &stops)
{
    QStringList parts;
    for (const cZwischenziel &stop : stops) {
        for (const QString &part : {stop.plz, stop.ort, stop.strasse})
            parts << (part.isEmpty() ? missingPart : QString(part).replace(stopSeparator, u'/'));
        parts << QString(stop.notiz).replace(stopSeparator, u'/');
    }
    return parts.join(stopSeparator);
}

QList<cZwischenziel> cZwischenziel::SetZwischenziel(const QString &text)
{
    if (text.isEmpty()) // as of most journeys
        return {};
    QList<cZwischenziel> stops;
    const QStringList parts = text.split(stopSeparator);
    for (qsizetype i = 0; i + 2 < parts.size(); i += 4) {
        const auto part = [&](qsizetype place) {
            return parts[i + place] == missingPart ? QString() : parts[i + place];
        };
        if (!parts[i].isEmpty() && !parts[i + 1].isEmpty() && !parts[i + 2].isEmpty())
            stops << cZwischenziel{part(0), part(1), part(2), parts.value(i + 3)};
    }
    return stops;
}

QString cZwischenziel::GetZwischenzieleForInfo(const QList<cZwischenziel> &stops)
{
    QStringList places;
    for (const cZwischenziel &stop : stops) {
        if (!stop.ort.isEmpty())
            places << stop.ort;
    }
    return places.join(stopSeparator);
}
