#include "views/exchange/textimportedit.h"

#include "business/exchange/zuordnung.h"
#include "business/journeys/fahrt.h"
#include "business/trips/trips.h"
#include "core/files.h"
#include "support/page.h"
#include "support/progresses.h"
#include "ui/filechoice.h"
#include "views/exchange/importdefinition.h"
#include "views/exchange/textimporteditcontent.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTimer>

using testing::ElementsAre;

namespace {

struct TextImportPage : PagesOf<Trips> {
    const QTemporaryDir folder;
    QList<FileQuestion> choices;
    QString chosen; // in the dialog for files

    TextImportPage()
    {
        chooseFile = [this](const FileQuestion &question) {
            choices << question;
            return chosen;
        };
    }

    // The first line names the fields.
    void define(const QString &bereich, const QStringList &lines)
    {
        EXPECT_TRUE(mFileSystem::WriteFile(folder.filePath(bereich), lines.join(u'\n').toUtf8(), errors));
        cImport definition(context);
        definition.name = definition.bereich = definition.datei = bereich;
        definition.ordner = folder.path();
        definition.sepFeld = cTextDefinition::Semikolon;
        definition.quoteText = cTextDefinition::Doppelt;
        definition.plattform = mString::Utf8;
        definition.startZeile = 2;
        Zuordnung fields = assignedFields(definition);
        for (AssignedField &field : fields)
            field.column = int(lines.first().split(u';').indexOf(field.name));
        assignFields(definition, fields);
        EXPECT_TRUE(definition.Save(errors)) << said();
    }
    cTextImportEdit &open() { return PagesOf::open<cTextImportEdit>(Content::ImportText); }
    // With the rows of the only definition.
    cTextImportEdit &openRows()
    {
        cTextImportEdit &page = open();
        page.LBBrowser.setListIndex(0);
        click(page.PBForward);
        return page;
    }
    static int columnOf(const bListbox &list, const QString &heading)
    {
        for (int column = 0; column < list.columnSet().count(); ++column)
            if (list.columnSet()[column].name == heading)
                return column;
        return -1;
    }
    static QPoint placeOf(const bListbox &list, int row, int column, int x)
    {
        const QRect cell = list.visualRect(list.model()->index(row, column));
        return {x < 0 ? cell.right() + x : cell.left() + x, cell.center().y()};
    }
    static void edit(cTextImportEdit &page, int row, const QString &heading, const QString &text)
    {
        page.Handler.LBBrowser.EditCell(row, columnOf(page.Handler.LBBrowser, heading));
        type(page, text);
        press(page, Qt::Key_Return);
    }
};

} // namespace

TEST_F(TextImportPage, ImportsWhatIsMarkedAndKeepsTheRestWithItsReason)
{
    define(u"Fahrer"_s, {u"Name;Vorname;PersNr_id"_s, u"Keller;Eva;P-2"_s, u"Muster;Hans;P-1"_s, u"Summe;;"_s,
                         u"Frei;Urs;P-4"_s});
    cTextImportEdit &page = open();
    picture(*window, u"textimport"_s);
    EXPECT_EQ(page.LABHeadText.text(), u"Einstellungen (Schritt 1 von 4)"_s);
    EXPECT_EQ(page.PBForward.text(), u"Weiter"_s);
    EXPECT_FALSE(page.PBForward.isEnabled());
    page.LBBrowser.setListIndex(0);
    click(page.PBForward);

    bListbox &rows = page.Handler.LBBrowser;
    EXPECT_TRUE(rows.hasFocus());
    EXPECT_EQ(page.GetStatusText(), u"4 Importzeilen geladen, davon 4 ausgewählt"_s);
    EXPECT_FALSE(page.IsEigenschaft(cmd_add));
    rows.setListIndex(2);
    press(*window, Qt::Key_Space);
    EXPECT_EQ(page.GetStatusText(), u"4 Importzeilen geladen, davon 3 ausgewählt"_s);
    EXPECT_EQ(page.Handler.EFMessage.text(), u"Die Zeile ist nicht für den Import markiert!"_s);
    picture(*window, u"textimport-zeilen"_s);

    click(page.PBForward);
    picture(*window, u"textimport-protokoll"_s);
    EXPECT_EQ(page.LABHeadText.text(), u"Protokoll (Schritt 4 von 4)"_s);
    EXPECT_TRUE(page.EFStatus.text().startsWith(u"Es wurden 2 Fahrer importiert! 2 Zeilen"_s))
        << page.EFStatus.text().toStdString();
    EXPECT_FALSE(page.PBForward.isEnabled());

    // What was refused can be corrected.
    click(page.PBBackward);
    EXPECT_THAT(texts(rows, columnOf(rows, u"Name"_s)), ElementsAre(u"Muster"_s, u"Summe"_s));
    EXPECT_TRUE(page.Handler.EFMessage.isVisible());
    EXPECT_TRUE(page.Handler.EFMessage.text().contains(u"nicht eindeutig"_s))
        << page.Handler.EFMessage.text().toStdString();
    picture(*window, u"textimport-fehler"_s);
    edit(page, 0, u"PersNr_id"_s, u"P-3"_s);
    EXPECT_FALSE(window->commit() && page.mayClose() && questions.isEmpty());
    click(page.PBForward);
    EXPECT_TRUE(page.EFStatus.text().startsWith(u"Es wurde ein Fahrer importiert!"_s));
    EXPECT_THAT(selected(u"SELECT PersNr_id FROM FAHRER ORDER BY PersNr_id"_s),
                ElementsAre(u"P-1"_s, u"P-2"_s, u"P-3"_s, u"P-4"_s));
}

TEST_F(TextImportPage, MarksRowsByMouseKeysAndMenu)
{
    define(u"Länder"_s, {u"Name"_s, u"A"_s, u"B"_s, u"C"_s});
    cTextImportEdit &page = openRows();
    bListbox &rows = page.Handler.LBBrowser;
    const auto marked = [&] {
        QString result;
        for (int row = 0; row < rows.ListCount(); ++row)
            result += page.Handler.isMarked(row) ? u'x' : u'-';
        return result;
    };
    click(*rows.viewport(), placeOf(rows, 1, 0, 10));
    EXPECT_EQ(marked(), u"x-x"_s);
    press(*window, Qt::Key_Space, Qt::AltModifier);
    EXPECT_EQ(marked(), u"-x-"_s);
    QMenu menu;
    page.actionMenu(menu);
    chooseItem(menu, u"Alle Markierungen aufheben"_s);
    EXPECT_EQ(marked(), u"---"_s);
    EXPECT_FALSE(page.PBForward.isEnabled());
    chooseItem(menu, u"Alle Markierungen setzen"_s);
    chooseItem(menu, u"Alle Markierungen umkehren"_s);
    EXPECT_EQ(marked(), u"---"_s);
    EXPECT_EQ(page.PBForward.isEnabled(), false);
}

TEST_F(TextImportPage, FillsAllSelectedJourneysWithOneChoice)
{
    execute(u"INSERT INTO FAHRZEUG (_rowid, Firma_id, Fahrzeug_id, Kennzeichen) VALUES (70, 1, 8, 'ZH 8')"_s);
    const QString places = u";Bern;Thun"_s;
    define(u"Fahrten"_s, {u"Kennzeichen;DatumVon;KmStandAbfahrt;KmStandAnkunft;KmGefahren;FahrstrStartOrt;"
                          "FahrstrZielOrt"_s,
                          u";03.05.2026;100;150;50"_s + places, u";04.05.2026;150;180;30"_s + places,
                          u"ZH 7;05.05.2026;500;520;20"_s + places});
    cTextImportEdit &page = openRows();
    bListbox &rows = page.Handler.LBBrowser;
    const int plate = columnOf(rows, u"Kennzeichen"_s);
    picture(*window, u"textimport-fahrten"_s);
    rows.select({0, 1});
    activate(*window);
    QTimer::singleShot(0, [&] {
        auto &menu = dynamic_cast<QMenu &>(*QApplication::activePopupWidget());
        EXPECT_THAT(captions(menu.actions()), ElementsAre(u"ZH 7"_s, u"ZH 8"_s));
        chooseItem(menu, u"ZH 8"_s);
        menu.close();
    });
    click(*rows.viewport(), placeOf(rows, 1, plate, -5));
    EXPECT_THAT(texts(rows, plate), ElementsAre(u"ZH 8"_s, u"ZH 8"_s, u"ZH 7"_s));
    EXPECT_EQ(rows.SelCount(), 2);

    // The readings follow one another, and what doesn't fit is seen.
    edit(page, 1, u"KmStandAbfahrt"_s, u"160"_s);
    EXPECT_THAT(texts(rows, columnOf(rows, u"KmStandAnkunft"_s)), ElementsAre(u"150"_s, u"190"_s, u"520"_s));
    picture(*window, u"textimport-kmstand"_s);
    edit(page, 1, u"KmStandAbfahrt"_s, u"150"_s);
    edit(page, 0, u"GrundDerFahrt"_s, u"Kunde"_s); // the file lacks it
    rows.select({1, 2});
    QMenu menu;
    page.actionMenu(menu);
    chooseItem(*menu.actions().last()->menu(), u"Kunde"_s);
    click(page.PBForward);
    EXPECT_THAT(selected(u"SELECT Fahrzeug_id || ' ' || KmStandAnkunft FROM FAHRT ORDER BY DatumVon"_s),
                ElementsAre(u"8 150"_s, u"8 180"_s, u"7 520"_s))
        << page.Handler.EFMessage.text().toStdString();
}

TEST_F(TextImportPage, KeepsNotesOfSeveralLinesThatAreOnlyLookedAt)
{
    define(u"Fahrer"_s, {u"Name;Notizen"_s, u"Keller;\"Erste"_s, u"zweite\""_s});
    cTextImportEdit &page = openRows();
    bListbox &rows = page.Handler.LBBrowser;
    const int notes = columnOf(rows, u"Notizen"_s);
    ASSERT_THAT(texts(rows, notes), ElementsAre(u"Erste\nzweite"_s));
    rows.EditCell(0, notes);
    press(page, Qt::Key_Return);
    EXPECT_THAT(texts(rows, notes), ElementsAre(u"Erste\nzweite"_s));
    EXPECT_FALSE(page.Handler.hasEntries());
}

TEST_F(TextImportPage, ShowsThatALargeFileIsRead)
{
    define(u"Fahrer"_s, {u"Name;Matchcode"_s, u"Keller;"_s + QString(1'000'000, u'x')});
    const Progresses progresses;
    EXPECT_EQ(openRows().GetStatusText(), u"1 Importzeile geladen, 1 ausgewählt"_s);
    EXPECT_THAT(progresses.shown, ElementsAre(u"Datei einlesen... 0"_s));
}

TEST_F(TextImportPage, AsksForAFileThatIsNotThere)
{
    define(u"Länder"_s, {u"Name"_s, u"Utopia"_s});
    QFile::rename(folder.filePath(u"Länder"_s), folder.filePath(u"neu.txt"_s));
    cTextImportEdit &page = openRows();
    EXPECT_EQ(choices.first().start, folder.path() + u'/');
    EXPECT_EQ(page.PPNav.currentIndex(), 0); // he has given up
    chosen = folder.filePath(u"leer.txt"_s);
    mFileSystem::WriteFile(chosen, {}, errors);
    click(page.PBForward);
    EXPECT_EQ(messages().last(), u"Die Importdatei konnte nicht geladen werden!"_s);
    EXPECT_EQ(page.PPNav.currentIndex(), 0);
    chosen = folder.filePath(u"neu.txt"_s);
    click(page.PBForward);
    EXPECT_EQ(page.GetStatusText(), u"1 Importzeile geladen, 1 ausgewählt"_s);
}

TEST_F(TextImportPage, ImportsByOneDefinitionAlone)
{
    define(u"Länder"_s, {u"Name"_s, u"Utopia"_s});
    cTextImportEdit &page = open();
    page.LBBrowser.setListIndex(0);
    const auto openAlone = [&]() -> cTextImportEditContent & {
        QMenu menu;
        page.actionMenu(menu);
        chooseItem(menu, u"Importieren..."_s);
        return dynamic_cast<cTextImportEditContent &>(page.front());
    };
    cTextImportEditContent &alone = openAlone();
    picture(*window, u"textimport-allein"_s);
    EXPECT_EQ(alone.LABHeadText.text(), u"Importdaten einlesen und bearbeiten (Schritt 1 von 3)"_s);
    EXPECT_EQ(alone.PBBackward.text() + alone.PBForward.text(), u"AbbrechenImportieren"_s);
    answer = Answer::Cancel;
    click(alone.PBBackward);
    EXPECT_THAT(asked(), ElementsAre(u"Es wurden noch nicht alle Zeilen der Importdatei verarbeitet! Möchten "
                                     "Sie diese Zeilen verwerfen?"_s));
    click(alone.PBForward);
    EXPECT_EQ(alone.PBForward.text(), u"Beenden"_s);
    click(alone.PBForward);
    waitUntil([&] { return &page.front() == &page; });
    EXPECT_THAT(selected(u"SELECT COUNT(*) FROM LAND WHERE Name = 'Utopia'"_s), ElementsAre(u"1"_s));
}

// A database may name any file.
TEST_F(TextImportPage, NothingGoesIntoTheArchiveThatTheUserHasNotChosen)
{
    define(u"Fahrer"_s, {u"Name;Vorname;PersNr_id"_s, u"Keller;Eva;P-2"_s});
    const auto definition = byKey<cImport>(context, errors, u"Fahrer"_s);
    definition->archivieren = true;
    ASSERT_TRUE(definition->Save(errors)) << said();
    const QString file = folder.filePath(u"Fahrer"_s);
    cTextImportEdit &page = openRows();
    ASSERT_EQ(choices.size(), 1);
    EXPECT_EQ(choices[0].start, file);
    EXPECT_TRUE(QFile::exists(file));

    chosen = file;
    const QByteArray home = qgetenv("HOME");
    qputenv("HOME", folder.path().toUtf8());
    QDir(folder.path()).mkdir(u"Documents"_s);
    click(page.PBForward);
    qputenv("HOME", home);
    EXPECT_FALSE(QFile::exists(file));
    EXPECT_EQ(page.GetStatusText(), u"1 Importzeile geladen, 1 ausgewählt"_s);
}
