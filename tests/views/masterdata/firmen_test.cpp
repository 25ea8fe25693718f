#include "business/firm/vorgaben.h"
#include "business/firm/waehrung.h"
#include "business/masterdata/konto.h"
#include "core/edition.h"
#include "core/programfolders.h"
#include "masterdata.h"
#include "support/rateserver.h"
#include "support/run.h"
#include "views/masterdata/assistblz.h"
#include "views/masterdata/auswahlvorlage.h"
#include "views/masterdata/bankdaten.h"
#include "views/masterdata/firmabearbeiten.h"
#include "views/masterdata/firmenverwaltung.h"

#include <QTemporaryDir>
#include <filesystem>

using testing::ElementsAre;

namespace {

struct Firmen : Masterdata {
    RateServer rates;
    std::unique_ptr<wFirmenverwaltung> firms;

    ~Firmen() override
    {
        firms.reset();
        wContentWindow::SchliesseFirmaFenster(0);
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        setEdition(Edition::Tollwick);
    }

    wFirmenverwaltung &list(int selected = -1)
    {
        firms = std::make_unique<wFirmenverwaltung>();
        firms->show();
        firms->LBFirmen.setListIndex(selected);
        return *firms;
    }
    cFirma stored(RowId id)
    {
        cFirma firma(context);
        EXPECT_TRUE(firma.Load(id, errors)) << said();
        return firma;
    }
    cFirma change(RowId id, const std::function<void(cFirma &)> &change)
    {
        cFirma firma = stored(id);
        change(firma);
        EXPECT_TRUE(firma.Save(errors)) << said();
        return firma;
    }
    qint64 countOf(const QString &table)
    {
        return context.GetDB().select(u"SELECT COUNT(*) FROM "_s + table).first().value(0).toLongLong();
    }
    void edit(RowId id, const std::function<void(wFirmabearbeiten &)> &act)
    {
        const InModal<wFirmabearbeiten> editor(act);
        openEditor(Content::Firmen, toEdit(Access::Frei, id), iQueryContext(), id, nullptr);
    }
    static void refuseTemplate(wAuswahlVorlage &window) { window.PBCancel.click(); }
    static QString proposed(const wAuswahlVorlage &window)
    {
        const int row = window.Quellen.TVVorlagen.ListIndex();
        return row < 0 ? QString() : texts(window.Quellen.TVVorlagen, 0)[row];
    }
};

} // namespace

TEST_F(Firmen, ANewFirmIsOpenAndReadyToUse)
{
    wFirmenverwaltung &window = list();
    EXPECT_TRUE(window.CBAdd.isEnabled());
    EXPECT_FALSE(window.PBOeffnen.isEnabled() || window.PBBearbeiten.isEnabled() ||
                 window.CBDuplicate.isEnabled() || window.CBDelete.isEnabled());
    const InModal<wFirmabearbeiten> editor([&](wFirmabearbeiten &editor) {
        EXPECT_EQ(editor.windowTitle(), u"Neue Firma"_s);
        EXPECT_EQ(editor.Firma.PMLand.currentText(), u"Schweiz"_s);
        EXPECT_TRUE(editor.Firma.PMBundesland.isEnabled());
        type(editor, u"Seetal Bau AG"_s);
        picture(editor, u"firma-neu"_s);
        editor.PBOK.click();
    });
    const InModal<wAuswahlVorlage> templates([&](wAuswahlVorlage &window) {
        EXPECT_THAT(texts(window.Quellen.TVVorlagen, 0),
                    ElementsAre(u"Vorhandene Firma"_s, u"Vorlage"_s, u"Schweiz"_s));
        EXPECT_EQ(proposed(window), u"Schweiz"_s);
        picture(window, u"vorlage-auswählen"_s);
        window.Quellen.TVVorlagen.setListIndex(0);
        EXPECT_FALSE(window.PBOK.isEnabled());
        window.Quellen.TVVorlagen.setListIndex(2);
        press(window, Qt::Key_Return);
    });
    window.CBAdd.click();
    EXPECT_THAT(messages(), ElementsAre());
    EXPECT_FALSE(window.isVisible());

    const auto opened = wContentWindow::ofFirma(2);
    ASSERT_EQ(opened.size(), 1);
    EXPECT_EQ(opened[0]->windowTitle(), u"Seetal Bau AG"_s);
    picture(*opened[0], u"firma-offen"_s);
    const iQueryContext firm = opened[0]->CreateQueryContext();
    const cFirma firma = stored(2);
    EXPECT_EQ(firma.faLand, u"Schweiz"_s);
    EXPECT_EQ(firma.faBundesland, u"Keine Angabe"_s);
    EXPECT_EQ(firma.wjBegin, QDate(mDateTime::GetCurrentDate().year(), 1, 1));
    EXPECT_EQ(iCurrentFirm(firm).GetStandardWaehrung()->name, u"Schweizer Franken"_s);
    EXPECT_EQ(iCurrentFirm(firm).GetVorgaben()->reisekostenBericht.GetBerichtAuswahl(), QList<bool>(7, true));
    EXPECT_GT(::list<cKonto>(firm, errors).size(), 10u);
}

TEST_F(Firmen, AListWithWhatIsOpen)
{
    change(1, [](cFirma &firma) {
        firma.farbe.setValue(QColor(0xeceff6));
        firma.kontenplanID = 1;
    });
    cFirma second(context);
    second.name = u"Alpenblick Treuhand und Revision GmbH"_s;
    ASSERT_TRUE(second.Save(errors)) << said();

    execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode) VALUES (1, 'CHF')"_s);
    wFirmenverwaltung &window = list(0);
    EXPECT_THAT(texts(window.LBFirmen, 1), ElementsAre(second.name, u"Muster Treuhand AG"_s));
    EXPECT_THAT(texts(window.LBFirmen, 3), ElementsAre(u"<unbekannt>"_s, u"DATEV SKR 04"_s));
    const auto isMarked = [&](int row) { return !window.firmen.cell(row, 1).icon.isNull(); };
    press(window, Qt::Key_Return);
    ASSERT_EQ(wContentWindow::ofFirma(2).size(), 1);
    EXPECT_FALSE(window.isVisible()); // it was the only window

    window.show();
    EXPECT_TRUE(isMarked(0) && !isMarked(1));
    window.PBOeffnen.click(); // to the front
    EXPECT_EQ(wContentWindow::all().size(), 1);
    EXPECT_TRUE(window.isVisible());
    picture(window, u"firmen"_s);
    window.LBFirmen.setListIndex(1);
    window.PBOeffnen.click();
    EXPECT_EQ(wContentWindow::all().size(), 2);
    EXPECT_TRUE(window.isVisible() && isMarked(1));
    wContentWindow::SchliesseFirmaFenster(1);
    EXPECT_FALSE(isMarked(1));
    EXPECT_THAT(messages(), ElementsAre(u"Fehler beim Laden der Standardwährung!"_s)); // the second firm's
}

TEST_F(Firmen, AreCopiedOnlyByWhoMayOpenThem)
{
    cBenutzer user = storedUser(u"ab"_s);
    for (cBenutzerZugriff &entry : user.zugriff)
        entry.status = entry.firma_id == 0 ? cBenutzerZugriff::VollerZugriff : cBenutzerZugriff::KeinZugriff;
    const LoggedIn creator(user);
    list(0).CBDuplicate.click(); // no editor opens
    EXPECT_THAT(messages(), ElementsAre(u"Zugriff nicht möglich: Firma öffnen."_s,
                                        u"Für die angeforderte Funktion sind Ihre Benutzerrechte nicht "
                                        "ausreichend!"_s));
}

// From the list, which then makes way for the firm, as from the firm's own window, which stays.
TEST_F(Firmen, ShowAtOnceWhatWasEdited)
{
    wFirmenverwaltung &window = list(0);
    const auto rename = [](const QString &name) {
        return [name](wFirmabearbeiten &editor) {
            const InModal<wSelectColor> green([](wSelectColor &window) { click(window.SCColor[6]); });
            click(editor.Firma.BPFarbe);
            editor.Firma.EFName.setText(name);
            editor.PBOK.click();
        };
    };
    {
        const InModal<wFirmabearbeiten> editor(rename(u"Eins"_s));
        press(window, Qt::Key_Space);
    }
    EXPECT_THAT(texts(window.LBFirmen, 1), ElementsAre(u"Eins"_s));
    EXPECT_EQ(stored(1).farbe.Value(), QColor(0xe9ffd0));
    EXPECT_TRUE(window.isVisible());

    wContentWindow *main = wContentWindow::OpenFirma(1);
    {
        const InModal<wFirmabearbeiten> editor(rename(u"Zwei"_s));
        main->ContentCompanyPane.click();
    }
    EXPECT_TRUE(main->isVisible());
    EXPECT_EQ(main->windowTitle(), u"Zwei"_s);
    EXPECT_THAT(texts(window.LBFirmen, 1), ElementsAre(u"Zwei"_s));
    {
        const InModal<wFirmabearbeiten> editor(rename(u"Drei"_s));
        window.PBBearbeiten.click();
    }
    EXPECT_EQ(main->windowTitle(), u"Drei"_s);
    EXPECT_FALSE(window.isVisible());
}

TEST_F(Firmen, DeletedWithEverythingUnlessOpen)
{
    execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode) VALUES (1, 'CHF')"_s);
    wFirmenverwaltung &window = list(0);
    answer = Answer::Cancel;
    press(window, Qt::Key_Delete);
    EXPECT_EQ(questions.last().message,
              u"Möchten Sie die ausgewählte Firma (Muster Treuhand AG) mit allen Daten endgültig löschen?"_s);
    EXPECT_TRUE(questions.last().cancelIsDefault);
    EXPECT_EQ(countOf(u"FIRMA"_s), 1);

    answer = Answer::Ok;
    wContentWindow::OpenFirma(1);
    window.CBDelete.click();
    EXPECT_EQ(questions.last().message, u"Geöffnete Firmen können nicht gelöscht werden!"_s);
    EXPECT_EQ(countOf(u"FIRMA"_s), 1);

    wContentWindow::SchliesseFirmaFenster(1);
    window.CBDelete.click();
    EXPECT_EQ(countOf(u"FIRMA"_s), 0);
    EXPECT_EQ(window.LBFirmen.ListCount(), 0);
    EXPECT_FALSE(window.CBDelete.isEnabled());
    EXPECT_THAT(messages(), ElementsAre());
}

TEST_F(Firmen, NeedTheRightOfThatFirm)
{
    const LoggedIn clerk(
        storedUser(u"cl"_s, cBenutzerZugriff::Eingeschraenkt, {{Access::Kostenstellen, {Right::Zugriff}}}));
    wFirmenverwaltung &window = list(0);
    for (bPushButton *button : std::initializer_list<bPushButton *>{&window.CBAdd, &window.CBDuplicate,
                                                                    &window.CBDelete, &window.PBBearbeiten}) {
        button->click();
        EXPECT_THAT(
            messages(),
            ElementsAre(u"Für die angeforderte Funktion sind Ihre Benutzerrechte nicht ausreichend!"_s));
    }
    EXPECT_TRUE(questions.isEmpty());
}

TEST_F(Firmen, ACopyHasItsOwnChartAndCurrency)
{
    change(1, [](cFirma &firma) {
        firma.waehrung = u"EUR"_s;
        firma.kontenplanID = 1;
        firma.ort = u"Bern"_s;
    });
    wFirmenverwaltung &window = list(0);
    const InModal<wAuswahlVorlage> templates(refuseTemplate);
    const InModal<wFirmabearbeiten> editor([&](wFirmabearbeiten &editor) {
        EXPECT_EQ(editor.windowTitle(), u"Firma duplizieren"_s);
        editor.PBOK.click();
        EXPECT_TRUE(messages().join(u' ').contains(u"Der Name ist nicht eindeutig"_s));
        type(editor, u"Zweite"_s);
        editor.panes.list().setListIndex(2);
        EXPECT_EQ(editor.Buchhaltung.COBWaehrung.text(), u"EUR"_s);
        EXPECT_TRUE(editor.Buchhaltung.COBWaehrung.isEnabled());
        editor.PBOK.click();
    });
    press(window, Qt::Key_D, Qt::ControlModifier);
    EXPECT_THAT(messages(), ElementsAre());
    const cFirma copy = stored(2);
    EXPECT_EQ(copy.ort, u"Bern"_s);
    EXPECT_EQ(copy.kontenplanID, 4);
    EXPECT_EQ(copy.kontenplan, u""_s);
    EXPECT_EQ(iCurrentFirm(copy.CreateQuery()).GetStandardWaehrung()->zeichen, u"€"_s);
    EXPECT_EQ(wContentWindow::ofFirma(2).size(), 1);
}

// Also when it is for another country, which the takeover asks about.
TEST_F(Firmen, ACopyIsOfferedTheDataOfItsOriginalFirst)
{
    cKonto own(iQueryContext(1));
    own.firma_id = 1;
    own.bezeichnung = u"Seilbahn"_s;
    ASSERT_TRUE(own.Save(errors)) << said();
    cFirma other(context);
    other.name = u"Aare Bau"_s;
    other.faLand = u"Österreich"_s;
    ASSERT_TRUE(other.Save(errors)) << said();
    const InModal<wAuswahlVorlage> templates([](wAuswahlVorlage &window) {
        EXPECT_THAT(texts(window.Quellen.TVVorlagen, 0),
                    ElementsAre(u"Vorhandene Firma"_s, u"Muster Treuhand AG"_s, u"Aare Bau"_s, u"Vorlage"_s,
                                u"Österreich"_s));
        EXPECT_EQ(proposed(window), u"Muster Treuhand AG"_s);
        window.PBOK.click();
    });
    edit(-1, [](wFirmabearbeiten &editor) {
        type(editor, u"Zweite"_s);
        editor.Firma.PMLand.SelectItem(u"Österreich"_s);
        editor.PBOK.click();
    });
    EXPECT_THAT(messages(), ElementsAre());
    EXPECT_TRUE(questions[0].message.startsWith(u"Die gewählte Vorlage entspricht nicht dem Land"_s));
    EXPECT_TRUE(byKey<cKonto>(stored(3).CreateQuery(), errors, u"Seilbahn"_s));
}

// The same program without its folder "Vorlagen" still offers the other firms, but proposes none of them:
// their drivers and vehicles are not those of the new one.
TEST_F(Firmen, SayWhyThereAreNoTemplates)
{
    if (!templateFolder().isEmpty()) {
        const QTemporaryDir folder(QCoreApplication::applicationDirPath() + u"/XXXXXX"_s);
        const QString program = folder.filePath(u"program"_s);
        std::filesystem::create_hard_link(QCoreApplication::applicationFilePath().toStdString(),
                                          program.toStdString());
        outputOf(program, {u"--gtest_filter=Firmen.SayWhyThereAreNoTemplates"_s});
        return;
    }
    wAuswahlVorlage window(iQueryContext(2), 0);
    const cVorlageQuellen &sources = window.Quellen;
    EXPECT_EQ(proposed(window), u""_s);
    EXPECT_FALSE(window.PBOK.isEnabled());
    EXPECT_THAT(texts(sources.TVVorlagen, 0), ElementsAre(u"Vorhandene Firma"_s, u"Muster Treuhand AG"_s));
    EXPECT_TRUE(sources.LABHinweis.isVisibleTo(&sources));
    EXPECT_THAT(sources.LABHinweis.text().toStdString(), testing::HasSubstr("\"Template.sdb\" fehlt"));
}

// It can't be changed any more once the firm is stored.
TEST_F(Firmen, CountInTheCurrencyOfTheirCountry)
{
    const InModal<wAuswahlVorlage> templates(refuseTemplate);
    edit(0, [](wFirmabearbeiten &editor) {
        type(editor, u"Isar Bau GmbH"_s);
        editor.Firma.PMLand.SelectItem(u"Deutschland"_s);
        editor.panes.list().setListIndex(2);
        EXPECT_EQ(editor.Buchhaltung.COBWaehrung.text(), u"EUR"_s);
        editor.Buchhaltung.COBWaehrung.setText(u"USD"_s);
        editor.panes.list().setListIndex(0);
        editor.PBOK.click();
    });
    EXPECT_EQ(stored(2).waehrung, u"USD"_s);
    edit(1, [](wFirmabearbeiten &editor) {
        editor.Firma.PMLand.SelectItem(u"Deutschland"_s);
        editor.PBOK.click();
    });
    EXPECT_EQ(stored(1).waehrung, u"CHF"_s);
    EXPECT_THAT(messages(), ElementsAre());
}

// What fails when the firm itself is written already leaves nothing behind, and the next attempt succeeds.
TEST_F(Firmen, AreSavedWholeOrNotAtAll)
{
    Database &database = context.GetDB();
    const InModal<wAuswahlVorlage> templates(refuseTemplate);
    edit(0, [&](wFirmabearbeiten &editor) {
        type(editor, u"Neu"_s);
        const auto failsBecauseOf = [&](const QString &obstacle, const QString &removed) {
            ASSERT_TRUE(database.execute(obstacle));
            editor.PBOK.click();
            EXPECT_EQ(messages().last(),
                      u"Die Firma konnte nicht gesichert werden! Die Datenbank ist unverändert."_s);
            EXPECT_TRUE(editor.isVisible());
            EXPECT_TRUE(editor.record().isNew());
            EXPECT_EQ(countOf(u"FIRMA"_s), 1);
            EXPECT_EQ(countOf(u"WAEHRUNG"_s), 0);
            ASSERT_TRUE(database.execute(removed));
        };
        failsBecauseOf(u"CREATE TRIGGER obstacle BEFORE INSERT ON VORGABEN "
                       "BEGIN SELECT RAISE(ABORT, 'full'); END"_s,
                       u"DROP TRIGGER obstacle"_s);
        // Only the commit notices this one.
        ASSERT_TRUE(database.execute(u"PRAGMA foreign_keys = ON"_s));
        ASSERT_TRUE(database.execute(u"CREATE TABLE owner (id INTEGER PRIMARY KEY)"_s));
        ASSERT_TRUE(database.execute(
            u"CREATE TABLE owned (id REFERENCES owner(id) DEFERRABLE INITIALLY DEFERRED)"_s));
        failsBecauseOf(u"CREATE TRIGGER obstacle AFTER INSERT ON VORGABEN "
                       "BEGIN INSERT INTO owned VALUES (7); END"_s,
                       u"DROP TRIGGER obstacle"_s);
        editor.PBOK.click();
    });
    EXPECT_THAT(messages(), ElementsAre());
    EXPECT_EQ(countOf(u"FIRMA"_s), 2);
    EXPECT_EQ(countOf(u"WAEHRUNG"_s), 1);
    EXPECT_EQ(countOf(u"VORGABEN"_s), 1);
}

TEST_F(Firmen, KeepWhatTheMenusDoNotOffer)
{
    change(1, [](cFirma &firma) {
        firma.faLand = u"Liechtenstein"_s;
        firma.faBundesland = u"Vaduz"_s;
        firma.wjBegin = QDate(2020, 7, 1);
    });
    edit(1, [](wFirmabearbeiten &editor) {
        EXPECT_EQ(editor.Firma.PMLand.currentText(), u"Liechtenstein"_s);
        editor.panes.PBNext.click();
        EXPECT_EQ(editor.Fahrtenbuch.EFErstesGeschJahr.text(), u"2020"_s);
        picture(editor, u"firma-fahrtenbuch"_s);
        editor.panes.PBNext.click();
        EXPECT_EQ(editor.Buchhaltung.FLUStIDNr.text(), u"Umsatzsteuer-ID-Nr:"_s);
        EXPECT_FALSE(editor.Buchhaltung.COBWaehrung.isEnabled());
        EXPECT_EQ(editor.Buchhaltung.COBWaehrung.text(), u"CHF"_s);
        picture(editor, u"firma-buchhaltung"_s);
        editor.PBOK.click();
    });
    const cFirma firma = stored(1);
    EXPECT_EQ(firma.faLand, u"Liechtenstein"_s);
    EXPECT_EQ(firma.faBundesland, u"Vaduz"_s);
    EXPECT_EQ(firma.wjBegin, QDate(2020, 7, 1));
    EXPECT_EQ(firma.waehrung, u"CHF"_s);
}

TEST_F(Firmen, HaveACantonOnlyInSwitzerland)
{
    change(1, [](cFirma &firma) { firma.faBundesland = u"Zürich"_s; });
    edit(1, [](wFirmabearbeiten &editor) {
        cFirmPaneFirma &pane = editor.Firma;
        EXPECT_TRUE(pane.PMBundesland.isEnabled());
        pane.PMLand.SelectItem(u"Österreich"_s);
        EXPECT_FALSE(pane.PMBundesland.isEnabled());
        EXPECT_EQ(pane.PMBundesland.currentText(), u"Keine Angabe"_s);
        pane.PMLand.SelectItem(u"Schweiz"_s);
        EXPECT_EQ(pane.PMBundesland.currentText(), u"Zürich"_s);
        pane.PMLand.SelectItem(u"Österreich"_s);
        editor.PBOK.click();
    });
    EXPECT_EQ(stored(1).faBundesland, u"Keine Angabe"_s);

    setEdition(Edition::Zephon);
    change(1, [](cFirma &firma) {
        firma.faLand = u""_s;
        firma.faBundesland = u"Bayern"_s;
    });
    edit(1, [](wFirmabearbeiten &editor) {
        picture(editor, u"firma-zephon"_s);
        EXPECT_FALSE(editor.Firma.PMBundesland.isVisible());
        editor.PBOK.click();
    });
    EXPECT_EQ(stored(1).faLand, u"Deutschland"_s);
    EXPECT_EQ(stored(1).faBundesland, u"Bayern"_s);
}

TEST_F(Firmen, AreWhereTheirPostcodeSaysUntilACountryIsChosen)
{
    setEdition(Edition::Zephon);
    edit(0, [](wFirmabearbeiten &editor) {
        cFirmPaneFirma &pane = editor.Firma;
        const auto countryFor = [&](const QString &postcode) {
            pane.EFPlz.setText(postcode);
            return pane.PMLand.currentText();
        };
        EXPECT_EQ(countryFor(u""_s), u"Deutschland"_s);
        EXPECT_EQ(countryFor(u"8020"_s), u"Österreich"_s);
        EXPECT_EQ(countryFor(u"80331"_s), u"Deutschland"_s);
        pane.PMLand.SelectItem(u"Schweiz"_s);
        EXPECT_EQ(countryFor(u"8020"_s), u"Schweiz"_s);
        editor.PBCancel.click();
    });
    change(1, [](cFirma &firma) { firma.faLand = u"Deutschland"_s; });
    edit(1, [](wFirmabearbeiten &editor) {
        editor.Firma.EFPlz.setText(u"8020"_s);
        EXPECT_EQ(editor.Firma.PMLand.currentText(), u"Deutschland"_s);
        editor.Firma.PMLand.SelectItem(u"Österreich"_s);
        editor.PBOK.click();
    });
    ASSERT_EQ(questions.size(), 1);
    EXPECT_TRUE(questions[0].explanation.contains(u"'Import Vorlagen'"_s));
}

TEST_F(Firmen, BeginWithAYear)
{
    const int now = mDateTime::GetCurrentDate().year();
    const struct {
        QString typed;
        int year;
    } cases[] = {{u"2024"_s, 2024}, {u"80"_s, 2080}, {u"81"_s, 1981}, {u""_s, now},
                 {u"1"_s, 2001},    {u"abc"_s, 0},   {u"202"_s, 0},   {u"1899"_s, 0}};
    for (const auto &[typed, year] : cases) {
        change(1, [](cFirma &firma) { firma.wjBegin = QDate(2022, 1, 1); });
        edit(1, [&](wFirmabearbeiten &editor) {
            activate(editor);
            editor.panes.list().setListIndex(1);
            editor.Fahrtenbuch.EFErstesGeschJahr.setFocus();
            editor.Fahrtenbuch.EFErstesGeschJahr.setText(typed);
            editor.PBOK.click();
            EXPECT_EQ(editor.isVisible(), year == 0) << "what is no year is still to be corrected";
            editor.dismiss();
        });
        EXPECT_EQ(stored(1).wjBegin, QDate(year ? year : 2022, 1, 1)) << typed.toStdString();
    }
}

TEST_F(Firmen, ChooseTheirBankFromTheDirectory)
{
    change(1, [](cFirma &firma) { firma.bankKonto = u"532013000"_s; });
    edit(1, [&](wFirmabearbeiten &editor) {
        editor.Firma.TPFirma.setCurrentIndex(1);
        editor.Firma.PMLand.SelectItem(u"Deutschland"_s);
        BankFields &bank = editor.Firma.Bank;
        bank.EFBankBlz.setText(u"37040044"_s);
        bank.EFBankBlz.setFocus();
        const InModal<wAssistBlz> picker([&](wAssistBlz &window) {
            EXPECT_GT(window.y(), bank.EFBankBlz.mapToGlobal(QPoint()).y());
            EXPECT_EQ(window.PMLand.currentText(), u"Deutschland"_s);
            EXPECT_EQ(window.LBBrowser.SelCount(), 1);
            picture(window, u"bank-auswahl"_s);
            window.PBOK.click();
        });
        press(editor, Qt::Key_Down);
        EXPECT_NE(bank.EFBankName.text(), u""_s);
        const InModal<wBankdaten> update([](wBankdaten &window) { window.PBOK.click(); });
        bank.BBIBANBIC.click();
        EXPECT_EQ(bank.EFBankIBAN.text(), u"DE89370400440532013000"_s);
        picture(editor, u"firma-bank"_s);

        const InModal<wAssistBlz> unknown([](wAssistBlz &window) {
            window.SFSuche.setText(u"999"_s);
            press(window, Qt::Key_Return);
            window.PBOK.click();
        });
        bank.EFBankBlz.open();
        EXPECT_EQ(bank.EFBankBlz.text(), u"999"_s);
        editor.PBOK.click();
    });
    EXPECT_EQ(stored(1).bankIBAN, u"DE89370400440532013000"_s);
    EXPECT_THAT(messages(), ElementsAre());
}
