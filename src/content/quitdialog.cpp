#include "content/quitdialog.h"

QuitChoice wQuitDialog::ask(bool withBackup, bool backupIsDue)
{
    wQuitDialog dialog(withBackup, backupIsDue);
    dialog.runModal();
    return dialog.choice;
}

wQuitDialog::wQuitDialog(bool withBackup, bool backupIsDue) : cWindowModal(u"Programm beenden"_s)
{
    LFrage.setText(u"Möchten Sie das Programm beenden?"_s);
    RBMitBackup.setVisible(withBackup);
    RBOhneBackup.setVisible(withBackup);
    RBMitBackup.setChecked(withBackup && backupIsDue);
    PBOK.setDefault(true);
    PBOK.setFocus();
    PBCancel.setCancel(true);
    setLayout(column({LFrage, RBOhneBackup, RBMitBackup, space(), row({stretch(), PBCancel, PBOK})}));

    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] {
        choice = RBMitBackup.isChecked() ? QuitChoice::MitBackup : QuitChoice::OhneBackup;
        close();
    };
}
