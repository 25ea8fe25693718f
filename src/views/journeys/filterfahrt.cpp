/*
 * Describes the logbook's filter and puts it into words. The constructor declares the fields with
 * the names under which their values are kept; the vehicles are not among them, as they are chosen
 * beside the list, so current() adds them to the values. GetFilterText() builds the readable line
 * from the same values.
 */
#include "views/journeys/filterfahrt.h"

#include "business/vehicles/fahrzeug.h"
#include "core/joinparts.h"

cFilterFahrt::cFilterFahrt(const iQueryContext &context)
    : cFilter(context,
              {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
               {u"MFAHRT_DRUCKSTATUS"_s, u"Status"_s, Always,
                editChoice(u"statusDruck"_s, 0, cFilterUtils::GetDruckstatusAuswahl)},
               {u"MFAHRT_ART"_s, u"Art"_s, Always, editChoice(u"art"_s, 0, cFilterUtils::GetFahrtartAuswahl)},
               {u"MFAHRT_ANZEIGE"_s, u"Anzeigeoptionen"_s, Always,
                editSwitches({{u"historischAnzeigen"_s, u"Historische anzeigen"_s},
                              {u"protokoll"_s, u"Protokoll anzeigen"_s},
                              {u"chronologisch"_s, u"Chronologisch sortiert"_s, true}})}},
              unterwegsTexte(u"Fahrername"_s, u"Grund der Fahrt"_s))
{
}

Dictionary cFilterFahrt::current() const
{
    Dictionary values = cFilter::current();
    values.set(u"fahrzeuge"_s, QVariant::fromValue(fahrzeuge));
    return values;
}

QString cFilterFahrt::fahrzeugText() const
{
    // No vehicle in the filter means all of them, so this covers none as well as several.
    if (fahrzeuge.size() != 1)
        return u"Fahrzeug: <div>"_s;
    ErrorList errors;
    const auto vehicle = cFahrzeug::GetObject(CreateQueryContext(), errors, fahrzeuge.first());
    if (!vehicle)
        return {};
    // At least one of the two is empty, so joining them gives the other one without empty
    // brackets.
    if (vehicle->typ.isEmpty() || vehicle->kennzeichen.isEmpty())
        return u"Fahrzeug: "_s + vehicle->typ + vehicle->kennzeichen;
    return u"Fahrzeug: %1 (%2)"_s.arg(vehicle->typ, vehicle->kennzeichen);
}

QString cFilterFahrt::GetFilterText() const
{
    QStringList parts{fahrzeugText()};
    // 0 is the choice that restricts nothing, so it adds no text; the same holds for the print
    // status below.
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + cFilterUtils::GetFahrtartAuswahl().Name4Tag(QString::number(art));
    if (const int status = number(u"statusDruck"_s))
        parts << (status == 2 ? u"nur gedruckte"_s : u"nur nicht gedruckte"_s);
    if (historischAnzeigen())
        parts << u"Historische anzeigen"_s;
    parts << cFilter::GetFilterText() << enteredTexts();
    return joinParts(parts, u" / "_s);
}
