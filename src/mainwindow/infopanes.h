// The panels below the navigator, one at a time.
#pragma once

#include "mainwindow/contentcontrol.h"
#include "ui/controls.h"

enum class DetailTyp { Keine, Allgemein, Salden }; // stored with the window

struct InfoPane {
    DetailTyp typ;
    QString icon, caption; // of its button
    QString title;
    std::unique_ptr<cContentControl> (*create)();
};
const std::vector<InfoPane> &infoPanes();

// What is worked on, and by whom.
class cInfoSitzungControl : public cContentControl {
public:
    cInfoSitzungControl();
    void SyncPane() override;

    bLabel STBenutzer, STFirma, STWaehrung, STDatenbank;
};
