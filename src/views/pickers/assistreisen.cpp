#include "views/pickers/assistreisen.h"

#include "content/listcells.h"

static std::vector<ListColumn<cReise>> tripChoiceColumns()
{
    const auto moment = [](QDateTime cReise::*member) {
        return [=](const cReise &trip) { return zeitpunktCell(trip.*member, trip.HasUhrzeiten()); };
    };
    const auto place = [](cAdresse Strecke::*end) {
        return [=](const cReise &trip) { return Cell((trip.strecke.*end).ort); };
    };
    return {{u"Reisender"_s, 120, &cReise::fahrerName},
            {u"Reisebeginn"_s, 120, moment(&cReise::datumvon)},
            {u"Reiseende"_s, 120, moment(&cReise::datumbis)},
            {u"Start Ort"_s, 110, place(&Strecke::start)},
            {u"Ziel Ort"_s, 110, place(&Strecke::ziel)},
            {u"Grund der Reise"_s, u"1*"_s, &cReise::grundderreise}};
}

wAssistReisen::wAssistReisen(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistReisen"_s,
                          .title = u"Reisen auswählen"_s,
                          .columns = tripChoiceColumns(),
                          .searched = {}})
{
    resize(760, 400);
    PBOK.setCaption(u"Übernehmen"_s);
    LBBrowser.sortable = false;
    LBBrowser.NewChange = [this] { PBOK.setEnabled(LBBrowser.SelCount() == 1); };
}

std::vector<cReise> wAssistReisen::records(const QString &text, ErrorList &errors)
{
    Selection trips =
        matching(cReise::conditions(), {{u"statusExport"_s, 1}, {u"subSearch"_s, text}}, u"DatumVon"_s);
    if (const QDate day = call.params.value(u"Datum"_s).toDate(); day.isValid())
        trips.narrow(u"DatumBis >= ?"_s, {day});
    return list<cReise>(call.context, errors, trips);
}
