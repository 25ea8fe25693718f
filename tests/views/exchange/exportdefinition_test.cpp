#include "views/exchange/exportdefinition.h"

#include "business/exchange/zuordnung.h"
#include "core/programfolders.h"
#include "support/page.h"
#include "ui/filechoice.h"

using testing::ElementsAre;

namespace {

struct ExportDefinition : PagesOf<> {
    // The identifier of what was stored, or 0.
    RowId edit(RowId id, const std::function<void(wExportDefinition &)> &act)
    {
        const InModal<wExportDefinition> editor(act);
        const auto dialog =
            openEditor(Content::ExportText, toEdit(Access::ExportText, id), context, id, nullptr);
        return dialog->resultButton == cDialogParams::Ok ? dialog->rowID : 0;
    }
    cExport stored(RowId id)
    {
        cExport definition(context);
        EXPECT_TRUE(definition.Load(id, errors)) << said();
        return definition;
    }
    RowId store(const QString &name, const QString &bereich, const QStringList &fields,
                const std::function<void(cExport &)> &change = {})
    {
        cExport definition(context);
        definition.name = name;
        definition.bereich = bereich;
        setExportedFields(definition, fields);
        if (change)
            change(definition);
        EXPECT_TRUE(definition.Save(errors)) << said();
        return definition.GetRowID();
    }
};

} // namespace

TEST_F(ExportDefinition, IsEnteredByKeyboard)
{
    const RowId id = edit(0, [&](wExportDefinition &window) {
        picture(window, u"exportdefinition"_s);
        EXPECT_EQ(window.windowTitle(), u"Neue Exportdefinition"_s);
        EXPECT_EQ(window.PMBereich.currentText(), u"Buchungen"_s);
        EXPECT_EQ(window.PMTzDatensatz.currentText() + window.PMEncoding.currentText(), u"CR&LFUTF8"_s);
        EXPECT_FALSE(window.CBSystem.isEnabled());
        EXPECT_FALSE(window.EFDatum.isEnabled());
        window.PBOK.click();
        EXPECT_EQ(messages().last(), u"Die Exportdefinition konnte nicht gesichert werden!"_s);
        type(window, u"Fibu"_s);

        bListbox &others = window.Felder.LBVerfuegbar, &exported = window.Felder.LBAktiv;
        others.setFocus();
        others.select({1, 4, 11});
        press(window, Qt::Key_Space);
        EXPECT_THAT(texts(exported, 0), ElementsAre(u"Datum"_s, u"BelegNr"_s, u"Betrag"_s));
        press(window, Qt::Key_Down);
        press(window, Qt::Key_Space);
        exported.setFocus();
        exported.setListIndex(2);
        press(window, Qt::Key_Up, Qt::AltModifier);
        press(window, Qt::Key_Up, Qt::AltModifier);
        exported.select({1, 3});
        press(window, Qt::Key_Up, Qt::AltModifier); // several stay where they are
        exported.setListIndex(2);
        press(window, Qt::Key_Space);
        EXPECT_EQ(texts(others, 0).indexOf(u"BelegNr"_s),
                  exportFields(u"Buchungen"_s).indexOf(u"BelegNr"_s) - 2);

        window.RBDatumEingabe.click();
        EXPECT_TRUE(window.EFDatum.hasFocus());
        EXPECT_EQ(window.EFDatum.GetDate(), mDateTime::GetCurrentDate());
        type(window, u"31.12.2024"_s);
        window.CBTextReiseNotiz.click();
        window.CBTextReisetitel.click();
        window.CBBelegnummer.click();
        window.PMTzFeld.SelectItem(u"Semikolon"_s);
        picture(window, u"exportdefinition_buchungen"_s);
        window.PBOK.click();
    });
    const cExport definition = stored(id);
    EXPECT_EQ(definition.name, u"Fibu"_s);
    EXPECT_EQ(definition.bereich, u"Buchungen"_s);
    EXPECT_THAT(exportedFields(definition), ElementsAre(u"Betrag"_s, u"Datum"_s, u"Gruppe"_s));
    EXPECT_EQ(definition.buDatum, cExport::Eingabe);
    EXPECT_EQ(definition.buDatumEingabe, u"31.12.2024"_s);
    EXPECT_EQ(definition.buText, u"Reisetitel,Notiz"_s);
    EXPECT_TRUE(definition.buBelegnummer);
    EXPECT_FALSE(definition.buBelegdatum);
    EXPECT_EQ(definition.sepFeld, cExport::Semikolon);
}

TEST_F(ExportDefinition, IsShownAsItIsStored)
{
    const RowId id = store(u"Fibu"_s, u"Buchungen"_s, {u"Betrag"_s, u"Datum"_s}, [](cExport &definition) {
        definition.buDatum = cExport::Eingabe;
        definition.buDatumEingabe = u"31.12.2024"_s;
        definition.buText = u"Reisender,Notiz"_s;
        definition.plattform = 2;
        definition.quoteText = 7;
        definition.ordner = u"/mnt/fibu"_s; // can't be reached now
        definition.onlySystem = true;
    });
    const RowId copy = edit(-id, [&](wExportDefinition &window) {
        EXPECT_EQ(window.windowTitle(), u"Exportdefinition duplizieren"_s);
        EXPECT_FALSE(window.CBSystem.isChecked());
        EXPECT_EQ(window.EFDatum.text(), u"31.12.2024"_s);
        EXPECT_TRUE(window.EFDatum.isEnabled());
        EXPECT_TRUE(window.CBTextReisender.isChecked());
        EXPECT_FALSE(window.CBTextReisetitel.isChecked());
        EXPECT_EQ(window.PMEncoding.currentText(), u"UTF8"_s);
        EXPECT_EQ(window.PMTextKennzeichen.currentText(), u"Keine"_s);
        type(window, u"Kopie"_s);
        window.RBDatumExport.click();
        EXPECT_FALSE(window.EFDatum.isEnabled());
        window.PBOK.click();
    });
    EXPECT_EQ(stored(copy).ordner, u"/mnt/fibu"_s);
    EXPECT_EQ(stored(copy).buDatumEingabe, QString());
    EXPECT_THAT(exportedFields(stored(copy)), ElementsAre(u"Betrag"_s, u"Datum"_s));

    EXPECT_EQ(edit(id,
                   [&](wExportDefinition &window) {
                       window.PBOK.click();
                       EXPECT_TRUE(messages().value(0).contains(u"Systemdefinition"_s));
                       window.PBCancel.click();
                   }),
              0);
}

TEST_F(ExportDefinition, KeepsTheFieldsOfEachArea)
{
    const RowId id = store(u"Fahrtenbuch"_s, u"Fahrten"_s, {u"Kennzeichen"_s, u"DatumVon"_s});
    edit(id, [&](wExportDefinition &window) {
        EXPECT_TRUE(window.CBFormatDatum.isVisible());
        EXPECT_FALSE(window.CBTextReisetitel.isVisible());
        window.CBFormatDatum.click();
        window.PMBereich.SelectItem(u"Fahrer"_s);
        EXPECT_EQ(window.Felder.LBAktiv.ListCount(), 0);
        EXPECT_EQ(window.Felder.LBVerfuegbar.ListCount(), 29);
        EXPECT_FALSE(window.CBFormatDatum.isVisible());
        window.PMBereich.SelectItem(u"Fahrten"_s);
        EXPECT_EQ(window.Felder.LBAktiv.ListCount(), 2);
        window.PBOK.click();
    });
    EXPECT_TRUE(stored(id).fbFormatDateTime);
    EXPECT_THAT(exportedFields(stored(id)), ElementsAre(u"Kennzeichen"_s, u"DatumVon"_s));
}

TEST_F(ExportDefinition, TakesAFileOrAFolder)
{
    QList<FileQuestion> questions;
    QString chosen = u"/srv/fibu/liste.csv"_s;
    chooseFile = [&](const FileQuestion &question) {
        questions << question;
        return chosen;
    };
    const RowId id = store(u"Fibu"_s, u"Belege"_s, {u"Datum"_s}, [](cExport &definition) {
        definition.ordner = u"AAECAwQFBgcICQoL"_s; // as older versions named it
    });
    edit(id, [&](wExportDefinition &window) {
        EXPECT_EQ(window.EFOrdner.text(), QString());
        window.CVBDatei.click();
        EXPECT_TRUE(questions.last().start.startsWith(documentsFolder()));
        EXPECT_EQ(window.EFDatei.text(), u"liste.csv"_s);
        EXPECT_EQ(window.EFOrdner.text(), u"/srv/fibu"_s);
        chosen.clear(); // who gives up keeps what he has
        window.CVBDatei.click();
        window.CVBOrdner.click();
        EXPECT_EQ(questions.last().start, u"/srv/fibu"_s);
        window.EFDatei.SelectAll();
        type(window, u"/srv/import/neu.txt"_s);
        window.PBOK.click();
    });
    EXPECT_EQ(stored(id).datei, u"neu.txt"_s);
    EXPECT_EQ(stored(id).ordner, u"/srv/import"_s);

    edit(id, [&](wExportDefinition &window) {
        window.CVBOhneOrdner.click();
        EXPECT_EQ(window.EFOrdner.text(), QString());
        chosen = documentsFolder();
        window.CVBOrdner.click();
        window.PBOK.click();
    });
    EXPECT_EQ(stored(id).datei, u"neu.txt"_s);
    EXPECT_EQ(stored(id).ordner, QString());
}
