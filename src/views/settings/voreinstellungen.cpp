#include "views/settings/voreinstellungen.h"

#include "database/opendatabase.h"
#include "persistence/preferences.h"
#include "print/printersetup.h"
#include "ui/style.h"

static const QString lastPaneKey = u"LastPrefPane"_s;

wVoreinstellungen::wVoreinstellungen() : cWindowModal(u"Einstellungen"_s)
{
    add(u"Allgemein"_s, Allgemein);
    add(u"Eingabedialoge"_s, Eingabedialoge);
    add(u"Listendarstellung"_s, Listendarstellung);
    add(u"Drucken und PDF"_s, DruckenPDF);
    if (!mOpenDatabase::databaseFile().isEmpty())
        add(u"Datensicherung"_s, BackupLocal);
    else if (mOpenDatabase::databaseConnectionInfo())
        add(u"Datensicherung"_s, BackupClient);
    add(u"Erweitert"_s, Erweitert);
    if (QGuiApplication::queryKeyboardModifiers() & Qt::ShiftModifier)
        add(u"Debug-Optionen"_s, Debug);
    forAll(&Setting::load);

    bereiche.setColumns({{{.name = u"Bereich"_s, .width = u"1*"_s, .defaultColumn = true, .fixed = true},
                          [](const QString &caption) {
                              Cell cell(caption);
                              cell.icon = icon(u"configure"_s);
                              return cell;
                          }}});
    LBBereich.reloadColumns();
    LBBereich.setMultiple(false);
    LBBereich.setRowHeight(23);
    LBBereich.setFixedWidth(190);
    LBBereich.requiresSelection = true;
    LBBereich.sortable = false;
    LBBereich.gridLines = false;
    PPBereich.setFrameShape(QFrame::StyledPanel);
    PPBereich.setMinimumWidth(520);
    PBStandard.setToolTip(u"Die Standardwerte aller Einstellungen werden wiederhergestellt"_s);
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    setLayout(column({fill(Item(row({LBBereich, fill(PPBereich)}))),
                      row({PBStandard, stretch(), PBCancel, PBOK})}));
    SetPropertys(u"wVoreinstellungen"_s, false);

    LBBereich.NewChangeReal = [this] { showPane(); };
    PBStandard.NewAction = [this] { forAll(&Setting::setToDefault); };
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] {
        save();
        close();
    };
    if (!LBBereich.SelectItem(pList->GetString(lastPaneKey)))
        LBBereich.setListIndex(0);
    showPane();
    LBBereich.setFocus();
}

void wVoreinstellungen::add(const QString &caption, cContainerControl &pane)
{
    bereiche.append(caption);
    pane.layout()->setContentsMargins(16, 16, 16, 16);
    for (QGroupBox *group : pane.findChildren<QGroupBox *>()) // all are as wide as the pane
        group->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    PPBereich.addPage(column({fill(pane)}));
}

void wVoreinstellungen::showPane()
{
    const int row = LBBereich.ListIndex();
    if (row < 0)
        return;
    PPBereich.setCurrentIndex(row);
    pList->SetString(lastPaneKey, bereiche[row]);
}

void wVoreinstellungen::forAll(void (Setting::*act)())
{
    for (QWidget *control : PPBereich.findChildren<QWidget *>())
        if (auto *setting = dynamic_cast<Setting *>(control))
            (setting->*act)();
}

void wVoreinstellungen::save()
{
    const auto resolution = [] { return pListUser()->GetInteger(u"MaxPrintResolution_1"_s, -1); };
    const int before = resolution();
    forAll(&Setting::save);
    if (resolution() != before)
        mPrint::DeletePrinterSetups(); // they hold the old one
    SaveUserPreferences();
    SaveGlobalPreferences();
}
