// The kinds of content: one row for each names its page in the main window, the editor of its records and the
// window in which one of them is chosen. The program fills the table in app/kinds.cpp; the navigator, the
// favourites, pages and editors know one another only from here.
#pragma once

#include "business/users/access.h"
#include "content/noun.h"
#include "database/context.h"

#include <memory>
#include <typeinfo>
#include <vector>

class cContentViewContainer;
struct EditorCall; // content/editors.h
struct PickerCall; // content/pickers.h

// The numbers are stored in the users' settings.
enum class Content {
    None = 0,
    Benutzer = 1, // a window of its own
    Firmen = 2,   // a window of its own
    Importieren = 3,
    Import = 4,
    Exportieren = 5,
    Textbausteine = 6,
    Konten = 7,
    Waehrungen = 8,
    Mailversand = 9,
    Formulare = 10,
    Bilder = 11,
    Kostenstellen = 12,
    Steuersaetze = 13,
    MailAccounts = 14,
    KeineAuswahl = 15,
    HeuteZuErledigen = 16,
    NeuInVersion = 19,
    Anhaenge = 102,
    Vorgaben = 2017,
    Fahrtvorlagen = 2018,
    Reisevorlagen = 2019,
    Fahrer = 2020,
    Fahrzeuge = 2021,
    Fahrten = 2022,
    Reisen = 2023,
    Pauschalen = 2024,
    ReiseKostenstellen = 2025,
    KfzKosten = 2026,
    Laender = 2027,
    ImportText = 2028,
    ExportText = 2029,
    ExportBuchhaltung = 2030,
    ImportVorlagen = 2031,
    ImportTextInhalt = 2032,
    Belege = 2033,
    BelegKostenstellen = 2034,
    BelegZahlungsarten = 2035,
    FahrtKostenstellen = 2036,
};

enum class ContentArt { None, Eingabe, Auswertung, Vorgabe, Stammdaten };

struct Kind;
struct PageCall {
    const Kind &kind;
    iQueryContext context;
};

struct Picker {
    const std::type_info *record = nullptr; // fields ask for it by the class of the record
    RowId (*choose)(const PickerCall &call) = nullptr;
};

struct Kind {
    Content content = Content::None;
    QString name;         // for the user, and of the page's stored settings
    Noun noun;            // what the texts call a record
    QString settingsName; // of the page's filter's stored values; stays as it is forever
    ContentArt art = ContentArt::None;
    Access access = Access::Frei;
    QString group; // in the navigator; empty: it isn't there
    QString icon;
    // What isn't built yet isn't offered.
    std::unique_ptr<cContentViewContainer> (*page)(const PageCall &call) = nullptr;
    void (*editor)(const EditorCall &call) = nullptr;
    Picker picker = {};
    bool homeCountryOnly = false;                         // it belongs to trips
    int (*badge)(const iQueryContext &context) = nullptr; // how much waits there
    // Asked when a firm is opened; the last one wins.
    bool (*comesFirst)(const iQueryContext &context) = nullptr;
};

// What stands in the rows: createPage<wFahrerVerwaltung>, …
template <class View>
std::unique_ptr<cContentViewContainer> createPage(const PageCall &call)
{
    return std::make_unique<View>(call);
}
template <class Window>
void runEditor(const EditorCall &call)
{
    Window(call).run();
}
template <class Window, class Record>
Picker usePicker()
{
    return {&typeid(Record), [](const PickerCall &call) { return Window(call).choose(); }};
}

void setKinds(std::vector<Kind> kinds); // in the order of the navigator
const std::vector<Kind> &kinds();
const Kind *findKind(Content content);
const Kind *findPage(Content content); // only with a page
QString NameKlasse(Content content);

constexpr Content defaultContent = Content::HeuteZuErledigen; // of a window that has shown nothing yet

std::vector<const Kind *> pagesFor(const iQueryContext &context); // in the navigator of that firm
// Not what belongs to trips that the other edition settles.
bool mayOpen(const Kind &kind, const iQueryContext &context, bool showMessage = false);
