// What each user sets for himself: how the keyboard leads through the dialogs, and which pickers open by
// themselves. Windows that are opened afterwards follow it.
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

class wVoreinstellungen : public cWindowModal {
public:
    wVoreinstellungen();

    bCheckBox CBReturnIsTab{u"Feldweiterschaltung per Return-Taste"_s};
    bCheckBox CBEnterIsTab{u"Feldweiterschaltung per Enter-Taste"_s};
    bCheckBox CBNumPlusIsTab{u"Feldweiterschaltung per Plus-Taste (Ziffernblock)"_s};
    bCheckBox CBKfmBetragserfassung{u"Kaufmännische Betragserfassung (501 = 5,01)"_s};
    bCheckBox CBTastaturBedienung{u"Alle Steuerelemente per Tastatur bedienen"_s};
    bCheckBox CBAssistentFahrtVorlagen{u"Fahrtvorlagen-Assistent automatisch öffnen"_s};
    bCheckBox CBAssistentReisevorlagen{u"Reisevorlagen-Assistent automatisch öffnen"_s};
    bCheckBox CBAssistentBlz{u"Blz-Assistent automatisch öffnen"_s};
    bCheckBox CBAutoTab{u"Wertübernahme mit automatischer Feldweiterschaltung"_s};
    bPushButton PBStandard{u"Standardeinstellungen"_s}, PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};

private:
    void save();

    struct Setting {
        QString key;
        bCheckBox &box;
        bool usual;
        QString help;
    };
    const std::vector<Setting> m_settings;
};
