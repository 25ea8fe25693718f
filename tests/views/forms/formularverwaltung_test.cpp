#include "views/forms/formularverwaltung.h"

#include "business/masterdata/formulardatei.h"
#include "support/page.h"
#include "ui/filechoice.h"
#include "views/forms/formularedit.h"

#include <QDir>
#include <QTemporaryDir>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct FormLibrary : PagesOf<> {
    const QTemporaryDir folder;
    const decltype(chooseFile) usualChoice = std::exchange(chooseFile, [this](const FileQuestion &question) {
        return question.kind == FileQuestion::Folder ? folder.path() : folder.filePath(u"Liste"_s);
    });
    wFormularverwaltung *page = nullptr;

    FormLibrary()
    {
        add(u"Liste"_s, cFormularNT::Fahrer, 1);
        add(u"Teil"_s, cFormularNT::OhneGruppe, 0);
        add(u"Geliefert"_s, cFormularNT::Fahrt, 0, true);
        add(u"Fremdes"_s, cFormularNT::Fahrt, 2);
        page = &open<wFormularverwaltung>(Content::Formulare);
    }
    ~FormLibrary() override { chooseFile = usualChoice; }

    void add(const QString &name, int gruppe, RowId firma, bool isOfSystem = false)
    {
        cFormularNT form(context.withFirma(qMax(firma, RowId(1))));
        form.name = name;
        form.gruppe = gruppe;
        form.firma_id = firma;
        form.onlySystem = isOfSystem;
        form.source = u"alt"_s;
        EXPECT_TRUE(form.Save(errors)) << said();
    }
    // As it came from elsewhere.
    void put(const QString &name, const QString &script, bool isOfSystem = false)
    {
        cFormularNT form(context);
        form.name = name;
        form.source = script;
        form.onlySystem = isOfSystem;
        EXPECT_TRUE(mFormularDatei::write(form, folder.filePath(name), errors)) << said();
    }
    QStringList names() { return texts(page->LBBrowser, 1); }
    QString script(const QString &name)
    {
        const auto form = byKey<cFormularNT>(context, errors, name);
        return form ? form->source : QString();
    }
};

} // namespace

TEST_F(FormLibrary, ListsTheFirmsFormsByGroup)
{
    EXPECT_THAT(names(), ElementsAre(u"Teil"_s, u"Geliefert"_s, u"Liste"_s));
    picture(*window, u"formlibrary"_s);
    page->PMGruppe.SelectItem(u"<Keine>"_s);
    EXPECT_THAT(names(), ElementsAre(u"Teil"_s));
    page->PMGruppe.SelectItem(u"Fahrer"_s);
    EXPECT_THAT(names(), ElementsAre(u"Liste"_s));
    page->PMGruppe.SelectItem(u"<Alle>"_s);
    page->CmdAction(cmd_searchText, u"lief"_s);
    EXPECT_THAT(names(), ElementsAre(u"Geliefert"_s));
}

TEST_F(FormLibrary, WithoutDataThereAreNoPages)
{
    const InModal<wFormularEdit> editor([](wFormularEdit &window) {
        EXPECT_EQ(window.windowTitle(), u"Neues Formular");
        EXPECT_EQ(window.SBCAnsicht.SegmentCount(), 2);
        EXPECT_FALSE(window.PBSyntaxTesten.isVisible() || window.PBAusgeben.isVisible() ||
                     window.PPButtons1.PMTable.isEnabled());
        window.EFName.setText(u"Neues"_s);
        window.PBOK.click();
    });
    command(u"RecordNew"_s);
    EXPECT_EQ(names().value(page->LBBrowser.ListIndex()), u"Neues");
}

TEST_F(FormLibrary, FormsOfTheSystemStay)
{
    page->LBBrowser.SelectAll();
    command(u"RecordDelete"_s);
    EXPECT_THAT(asked(), ElementsAre(u"Möchten Sie die ausgewählten Formulare endgültig löschen?"_s));
    EXPECT_EQ(messages().last(), u"Ein oder mehrere Formulare konnten nicht gelöscht werden!");
    EXPECT_THAT(names(), ElementsAre(u"Geliefert"_s));
}

TEST_F(FormLibrary, ExportsTheSelectedForms)
{
    EXPECT_FALSE(page->PBSpeichern.isEnabled());
    page->LBBrowser.SelectAll();
    page->PBSpeichern.click();
    EXPECT_THAT(QDir(folder.path()).entryList(QDir::Files),
                ElementsAre(u"Geliefert"_s, u"Liste"_s, u"Teil"_s));
    {
        const InModal<wCopy> conflict([](wCopy &window) {
            window.CBForAll.setChecked(true);
            window.PBReplace.click();
        });
        page->PBSpeichern.click();
    }
    EXPECT_THAT(messages(), IsEmpty());
}

TEST_F(FormLibrary, AnImportedFormReplacesOnlyWhatItMay)
{
    put(u"Geliefert"_s, u"neu"_s);
    put(u"Liste"_s, u"neu"_s);
    put(u"Neues"_s, u"neu"_s, true);
    QDir(folder.path()).mkdir(u"Ordner"_s);
    {
        const InModal<wCopy> conflict([](wCopy &window) { window.PBReplace.click(); });
        page->PBLadenAlle.click();
    }
    EXPECT_THAT(messages(), ElementsAre(u"Das Formular 'Geliefert' ist ein Systemformular und kann ohne "
                                        "Systemrechte nicht überschrieben werden!"_s));
    EXPECT_EQ(script(u"Geliefert"_s), u"alt");
    EXPECT_EQ(script(u"Liste"_s), u"neu");
    EXPECT_FALSE(byKey<cFormularNT>(context, errors, u"Neues"_s)->onlySystem);
    EXPECT_THAT(names(), ElementsAre(u"Liste"_s, u"Neues"_s, u"Teil"_s, u"Geliefert"_s));

    put(u"Liste"_s, u"neuer"_s);
    const InModal<wCopy> conflict([](wCopy &window) { window.PBStopp.click(); });
    page->PBLaden.click();
    EXPECT_EQ(script(u"Liste"_s), u"neu");
}

// Once all files are read, as one may hold what another one includes.
TEST_F(FormLibrary, TellsWhichPartsAnImportedFormLacks)
{
    put(u"Bericht"_s, u"#include \"Kopf\"\r  #INCLUDE(\"teil\")\r#include \"Fuss\"\r' #include \"Altes\""_s);
    put(u"Kopf"_s, u"beep"_s);
    page->PBLadenAlle.click();
    EXPECT_THAT(messages(),
                ElementsAre(u"Das Formular 'Bericht' druckt nichts, solange Teile von ihm fehlen: Fuss"_s));
}

// What can't be stored takes nothing away.
TEST_F(FormLibrary, AReplacedFormStaysWhenTheNewOneFails)
{
    put(u"Liste"_s, u"neu"_s);
    execute(u"CREATE TRIGGER full BEFORE INSERT ON FORMULAR_NT BEGIN SELECT RAISE(ABORT, 'voll'); END"_s);
    const InModal<wCopy> conflict([](wCopy &window) { window.PBReplace.click(); });
    page->PBLaden.click();
    EXPECT_EQ(messages().last(), u"Das Formular konnte nicht gesichert werden!");
    EXPECT_EQ(script(u"Liste"_s), u"alt");
}

TEST_F(FormLibrary, WhoMayOnlyAddFormsReplacesNone)
{
    execute(u"INSERT INTO FIRMA (_rowid, Name) VALUES (1, 'Muster')"_s);
    const LoggedIn helper(storedUser(u"neu"_s, cBenutzerZugriff::Eingeschraenkt,
                                     {{Access::Formulare, {Right::Zugriff, Right::Neu}}}));
    put(u"Liste"_s, u"neu"_s);
    put(u"Neues"_s, u"neu"_s);
    page->PBLadenAlle.click();
    EXPECT_THAT(messages(), ElementsAre(u"Das Formular 'Liste' existiert bereits, und Sie haben nicht das "
                                        "Recht, es zu ändern!"_s));
    EXPECT_EQ(script(u"Liste"_s), u"alt");
    EXPECT_EQ(script(u"Neues"_s), u"neu");
}
