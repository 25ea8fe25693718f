// Pages that the user wants at hand, in the menu "Favoriten"; the first ten have a shortcut.
#pragma once

#include "content/kinds.h"
#include "ui/choicelists.h"
#include "ui/controls.h"
#include "ui/window.h"

std::vector<Content> CreateFavoriten(); // those to choose from
std::vector<Content> LoadFavoriten();
void SaveFavoriten(const std::vector<Content> &pages);

// Fills the menu anew. Call it at the start, for the shortcuts, and whenever the menu is about to be shown.
void EnableFavoritenMenu(QMenu &menu);

class wFavoritenVerwaltung : public cWindowModal {
public:
    wFavoritenVerwaltung();

    ChoiceLists Favoriten{u"Verfügbare Favoriten"_s, u"Aktive Favoriten"_s};
    bLabel LInfo;
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};
};
