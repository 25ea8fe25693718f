#include "business/journeys/strecke.h"

#include "business/vehicles/fahrer.h"
#include "core/datetime.h"

static QString stopText(const cZwischenziel &stop)
{
    QString text = stop.plz.isEmpty() ? stop.ort : stop.plz + u' ' + stop.ort;
    if (!stop.strasse.isEmpty())
        text += u", "_s + stop.strasse;
    return stop.notiz.isEmpty() ? text : text + u" ("_s + stop.notiz + u')';
}

Details Strecke::GetDetailInfo() const
{
    Details details{
        {u"Abfahrt Plz:"_s, start.plz}, {u"Abfahrt Ort:"_s, start.ort}, {u"Abfahrt Straße:"_s, start.strasse},
        {u"Ziel Plz:"_s, ziel.plz},     {u"Ziel Ort:"_s, ziel.ort},     {u"Ziel Straße:"_s, ziel.strasse}};
    for (qsizetype i = 0; i < zwischenziel.size(); ++i)
        details.push_back({u"Zwischenziel %1:"_s.arg(i + 1), stopText(zwischenziel[i])});
    return details;
}

cAdresse adresseOf(const cFahrer &driver)
{
    cAdresse address{driver.plz, driver.ort, driver.strasse};
    if (!address.strasse.isEmpty() && !driver.strassenNr.isEmpty())
        address.strasse += u' ' + driver.strassenNr;
    return address;
}

QString GetZeitpunktText(const QDateTime &zeitpunkt, bool mitUhrzeit)
{
    const QString day = mDateTime::MidDate(zeitpunkt.date());
    return zeitpunkt.isValid() && mitUhrzeit
               ? day + u"  "_s + mDateTime::TimeText(zeitpunkt.time()) + u" Uhr"_s
               : day;
}

QString inEinerZeile(QString notizen)
{
    return notizen.replace(u"\r\n"_s, u" "_s).replace(u'\n', u' ').replace(u'\r', u' ');
}
