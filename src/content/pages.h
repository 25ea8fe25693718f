// The registry of the pages of a main window. The program fills it in app/pages.cpp, one row a page; the
// navigator, the favourites and the windows know pages only from here.
#pragma once

#include "business/users/access.h"
#include "database/context.h"

#include <functional>
#include <memory>
#include <vector>

class cContentViewContainer;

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

struct Page {
    using Factory = std::unique_ptr<cContentViewContainer> (*)(const iQueryContext &context);

    Content content = Content::None;
    QString name;         // for the user, and of the page's stored settings
    QString settingsName; // of its filter's stored values; stays as it is forever
    ContentArt art = ContentArt::None;
    Access access = Access::Frei;
    QString group; // in the navigator; empty: it isn't there
    QString icon;
    Factory create = nullptr; // without it the page isn't built yet, and not offered
    bool homeCountryOnly = false;
    int (*badge)(const iQueryContext &context) = nullptr; // how much waits there
    bool (*comesFirst)(const iQueryContext &context) =
        nullptr; // asked when a firm is opened; the last one wins
};

template <class View>
std::unique_ptr<cContentViewContainer> createPage(const iQueryContext &context)
{
    return std::make_unique<View>(context);
}

void setPages(std::vector<Page> pages); // in the order of the navigator
const std::vector<Page> &pages();       // those that are built
const Page *findPage(Content content);
QString NameKlasse(Content content); // also of those that aren't built, and of the windows beside them

constexpr Content defaultContent = Content::HeuteZuErledigen; // of a window that has shown nothing yet

std::vector<const Page *> pagesFor(const iQueryContext &context); // in the navigator of that firm
