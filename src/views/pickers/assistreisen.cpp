#include "views/pickers/assistreisen.h"

#include "views/pickers/spalten.h"

static std::vector<ListColumn<cReise>> tripChoiceColumns()
{
    const auto place = [](cAdresse Strecke::*end) {
        return [=](const cReise &trip) { return Cell((trip.strecke.*end).ort); };
    };
    return {driverColumn<cReise>(u"Reisender"_s),
            momentColumn(u"Reisebeginn"_s, &cReise::datumvon),
            momentColumn(u"Reiseende"_s, &cReise::datumbis),
            {u"Start Ort"_s, 120, place(&Strecke::start)},
            {u"Ziel Ort"_s, 120, place(&Strecke::ziel)},
            {u"Grund der Reise"_s, u"1*"_s, &cReise::grundderreise}};
}

wAssistReisen::wAssistReisen(const PickerCall &call)
    : PickerWindow(
          call,
          {.settings = u"wAssistReisen"_s, .title = u"Reisen auswählen"_s, .columns = tripChoiceColumns()})
{
    PBOK.setCaption(u"Übernehmen"_s);
    LBBrowser.sortable = false;
    proposesFirst = true;
}

Selection wAssistReisen::selection(const QString &text)
{
    Selection trips =
        matching(cReise::conditions(), {{u"statusExport"_s, 1}, {u"subSearch"_s, text}}, u"DatumVon"_s);
    if (const QDate day = call.params.value(u"Datum"_s).toDate(); day.isValid())
        trips.narrow(u"DatumBis >= ?"_s, {day});
    return trips;
}
