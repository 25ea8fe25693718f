#include "views/settings/voreinstellungen.h"

#include "database/opendatabase.h"
#include "persistence/preferences.h"
#include "print/printersetup.h"

wVoreinstellungen::wVoreinstellungen() : EditWindow(u"Einstellungen"_s)
{
    addPanes();
    forAll(&SettingControl::load);
    PBStandard.setToolTip(u"Die Standardwerte aller Einstellungen werden wiederhergestellt"_s);
    setFields(panes, row({PBStandard, stretch(), PBCancel, PBOK}));
    setResizable();
    setMinimumWidth(744);
    SetPropertys(u"wVoreinstellungen"_s, false);
    showLastPane();
    PBStandard.NewAction = [this] { forAll(&SettingControl::setToDefault); };
}

void wVoreinstellungen::addPanes()
{
    panes.add({u"Allgemein"_s, Allgemein});
    panes.add({u"Eingabedialoge"_s, Eingabedialoge});
    panes.add({u"Listendarstellung"_s, Listendarstellung});
    panes.add({u"Drucken und PDF"_s, DruckenPDF});
    if (!mOpenDatabase::databaseFile().isEmpty())
        panes.add({u"Datensicherung"_s, BackupLocal});
    else if (mOpenDatabase::databaseConnectionInfo())
        panes.add({u"Datensicherung"_s, BackupClient});
    panes.add({u"Erweitert"_s, Erweitert});
    if (QGuiApplication::queryKeyboardModifiers() & Qt::ShiftModifier)
        panes.add({u"Debug-Optionen"_s, Debug});
    for (QGroupBox *group : panes.findChildren<QGroupBox *>()) // all are as wide as their pane
        group->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
}

void wVoreinstellungen::showLastPane()
{
    const QString key = u"LastPrefPane"_s;
    panes.showRecord();
    panes.list().SelectItem(pList->GetString(key));
    panes.list().NewChangeReal = [this, key] { pList->SetString(key, panes.shownName()); };
    panes.list().setFocus();
}

void wVoreinstellungen::forAll(void (SettingControl::*act)())
{
    for (QWidget *control : panes.findChildren<QWidget *>())
        if (auto *setting = dynamic_cast<SettingControl *>(control))
            (setting->*act)();
}

void wVoreinstellungen::accept()
{
    const int before = Settings::MaxPrintResolution();
    forAll(&SettingControl::save);
    if (Settings::MaxPrintResolution() != before)
        mPrint::DeletePrinterSetups(); // they hold the old one
    SaveUserPreferences();
    SaveGlobalPreferences();
    EditWindow::accept();
}
