// The window of all settings, with their areas at the left. What it shows counts once it is confirmed.
#pragma once

#include "ui/listbox.h"
#include "ui/window.h"
#include "views/settings/prefpanes.h"

class wVoreinstellungen : public cWindowModal {
public:
    wVoreinstellungen();

    RecordRows<QString> bereiche;
    bListbox LBBereich{bereiche};
    bPagePanel PPBereich;
    cPrefPaneAllgemein Allgemein;
    cPrefPaneEingabedialoge Eingabedialoge;
    cPrefPaneListendarstellung Listendarstellung;
    cPrefPaneDruckenPDF DruckenPDF;
    cPrefPaneBackupLocal BackupLocal;
    cPrefPaneBackupClient BackupClient;
    cPrefPaneErweitert Erweitert;
    cPrefPaneDebug Debug; // for who holds Shift while the window opens
    bPushButton PBStandard{u"Standardeinstellungen"_s}, PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};

private:
    void add(const QString &caption, cContainerControl &pane);
    void showPane();
    void forAll(void (Setting::*act)()); // also in the panes that were not looked at
    void save();
};
