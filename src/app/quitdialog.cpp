#include "app/quitdialog.h"

#include "core/appdefines.h"

QuitChoice wQuitDialog::ask(bool withBackup, bool backupIsDue)
{
    wQuitDialog dialog(withBackup, backupIsDue);
    dialog.runModal();
    return dialog.choice;
}

wQuitDialog::wQuitDialog(bool withBackup, bool backupIsDue)
{
    const QString program = mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear);
    setWindowTitle(program + u" beenden"_s);
    LFrage.setText(u"Möchten Sie %1 beenden?"_s.arg(program));
    returnIsTab = false;
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    setLayout(column({LFrage, RBOhneBackup, RBMitBackup, space(), row({stretch(), PBCancel, PBOK})}));
    RBMitBackup.setVisible(withBackup);
    RBOhneBackup.setVisible(withBackup);
    PBOK.setFocus();
    setMinimumWidth(400);
    (withBackup && backupIsDue ? RBMitBackup : RBOhneBackup).setChecked(true);

    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] {
        choice = RBMitBackup.isChecked() ? QuitChoice::MitBackup : QuitChoice::OhneBackup;
        close();
    };
}
