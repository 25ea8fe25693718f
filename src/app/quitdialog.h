// The question before the program ends.
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

enum class QuitChoice { Abbrechen, OhneBackup, MitBackup };

class wQuitDialog : public cWindowModal {
public:
    // With a local database the user can choose a backup; when one is due, it is the first choice.
    static QuitChoice ask(bool withBackup, bool backupIsDue);

    wQuitDialog(bool withBackup, bool backupIsDue);
    QuitChoice choice = QuitChoice::Abbrechen;

    bLabel LFrage;
    bRadioButton RBMitBackup{u"Datensicherung und Programm beenden"_s}, RBOhneBackup{u"Programm beenden"_s};
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"Beenden"_s};
};
