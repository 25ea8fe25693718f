// The window of all settings, with their areas at the left. What it shows counts once it is confirmed.
#pragma once

#include "content/editwindow.h"
#include "views/settings/prefpanes.h"

class wVoreinstellungen : public EditWindow {
public:
    wVoreinstellungen();

    PaneChooser panes;
    cPrefPaneAllgemein Allgemein;
    cPrefPaneEingabedialoge Eingabedialoge;
    cPrefPaneListendarstellung Listendarstellung;
    cPrefPaneDruckenPDF DruckenPDF;
    cPrefPaneBackupLocal BackupLocal;
    cPrefPaneBackupClient BackupClient;
    cPrefPaneErweitert Erweitert;
    cPrefPaneDebug Debug; // for who holds Shift while the window opens
    bPushButton PBStandard{u"Standardeinstellungen"_s};

private:
    void addPanes();
    void showLastPane();
    void forAll(void (SettingControl::*act)()); // also in the panes that were not looked at
    void accept() override;
};
