#include "views/pickers/auswahlen.h"

#include "views/pickers/spalten.h"

wAssistFahrer::wAssistFahrer(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrer"_s,
                          .title = u"Auswahl Fahrer(in)"_s,
                          .columns = {{u"Pers-Nr"_s, 60, &cFahrer::personalNr},
                                      {u"Matchcode"_s, 150, &cFahrer::matchcode},
                                      {u"Name"_s, 90, &cFahrer::name},
                                      {u"Vorname"_s, 90, &cFahrer::vorname},
                                      {u"Ort"_s, 100, &cFahrer::ort},
                                      {u"Tel-Nr"_s, 100, &cFahrer::telefon}},
                          .searched = cFahrer::searched(),
                          .order = u"Name"_s,
                          .named = {u"PersNr_id"_s, u"Matchcode"_s},
                          // Others are found by their country, as all Swiss are by "Sch".
                          .begun = {u"Matchcode"_s, u"Name"_s, u"Vorname || ' ' || Name"_s}})
{
}

wAssistFahrzeug::wAssistFahrzeug(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrzeug"_s,
                          .title = u"Fahrzeugauswahl"_s,
                          .columns = {{u"Kennzeichen"_s, 150, &cFahrzeug::kennzeichen},
                                      {u"Fahrzeug-Typ"_s, 300, &cFahrzeug::typ}},
                          .named = {u"Kennzeichen"_s}})
{
}

Selection wAssistFahrzeug::selection(const QString &text)
{
    return matching(cFahrzeug::conditions(), {{u"kennzeichen"_s, text}, {u"historischAusblenden"_s, true}},
                    u"Kennzeichen"_s);
}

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
    // The bill may come later than the traveller: who searches finds his trip all the same.
    if (const QDate day = call.params.value(u"Datum"_s).toDate(); day.isValid() && text.isEmpty())
        trips.narrow(u"DatumBis >= ?"_s, {day});
    return trips;
}

wAssistFahrtvorlage::wAssistFahrtvorlage(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrtvorlage"_s,
                          .title = u"Fahrtvorlage auswählen"_s,
                          .columns = templateColumns<cFahrtVorlage>(u"Fahrer"_s, u"Grund der Fahrt"_s)})
{
    keepsSorting = false;
}

Selection wAssistFahrtvorlage::selection(const QString &text)
{
    return cFahrtVorlage::selection(
        {.fahrzeug = call.params.value(u"Fahrzeug"_s).toLongLong(), .text = text});
}

wAssistReisevorlage::wAssistReisevorlage(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistReisevorlage"_s,
                          .title = u"Reisevorlage auswählen"_s,
                          .columns = templateColumns<cReiseVorlage>(u"Reisende(r)"_s, u"Grund der Reise"_s)})
{
}

Selection wAssistReisevorlage::selection(const QString &text)
{
    return cReiseVorlage::selection({.text = text});
}

wAssistLand::wAssistLand(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistLand"_s,
                          .title = u"Auswahl Land"_s,
                          .columns = {{u"ISOCode"_s, 80, &cLand::isoCode},
                                      {u"Name"_s, 180, &cLand::name},
                                      {u"Gültig ab"_s, 80, &cLand::gueltigAb},
                                      {u"Gültig bis"_s, 80, &cLand::gueltigBis}}})
{
    sortedColumn = 2;
}

Selection wAssistLand::selection(const QString &text)
{
    return Landsuche{.aktiv = false,
                     .von = call.params.value(u"von"_s).toDate(),
                     .bis = call.params.value(u"bis"_s).toDate(),
                     .text = text,
                     .ohne = call.params.value(u"ohne"_s).toStringList()}
        .selection();
}
