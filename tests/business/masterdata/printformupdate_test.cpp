/*
 * Checks what an update of the print forms does to those already in the database: delivered ones
 * are added, renewed or dropped, while forms of users stay. A test sets up its starting state with
 * addForm or plain SQL, runs update, often more than once, and reads the outcome through stored or
 * selected. What decides is the onlySystem mark of a form and the number kept in
 * _SYS_APP_PREFERENCES, which holds the update back when it is higher than the program's own.
 */
#include "business/masterdata/printformupdate.h"

#include "business/masterdata/formularnt.h"
#include "database/convertdatabase.h"
#include "testdatabase.h"

using testing::Contains;
using testing::Not;

struct PrintFormUpdate : BusinessDatabase {
    const QString list = u"Fahrzeugliste"_s; // one of those that come with the program

    // When no form has this name, a newly made one is returned, so a comparison of its source
    // fails in the test instead of reading from nothing.
    cFormularNT stored(const QString &name)
    {
        const auto form = byKey<cFormularNT>(context, errors, name);
        return form ? *form : cFormularNT(context);
    }
    void addForm(const QString &name, RowId firm, bool isOfSystem, const QString &script = u"eigenes"_s)
    {
        // Firm 0 stands for all firms, but the context gets at least firm 1; that is why firma_id
        // is set separately below.
        cFormularNT form(context.withFirma(qMax(firm, RowId(1))));
        form.firma_id = firm;
        form.name = name;
        form.onlySystem = isOfSystem;
        form.source = script;
        ASSERT_TRUE(form.Save(errors)) << said();
    }
    void update() { ASSERT_TRUE(mConvertDatabase::PrintFormUpdate(errors)) << said(); }
};

TEST_F(PrintFormUpdate, BringsTheDeliveredFormsAndLeavesThoseOfUsers)
{
    addForm(u"Abgeschafft"_s, 0, true);
    addForm(u"Eigenes"_s, 1, false);
    addForm(u"Für alle"_s, 0, false);
    update();
    const QString script = stored(list).source;
    EXPECT_TRUE(script.contains(u"#BeginTableRow"));
    EXPECT_TRUE(stored(list).aktiviert && stored(list).onlySystem);
    const QStringList names = selected(u"SELECT Name FROM FORMULAR_NT"_s);
    EXPECT_THAT(names, Not(Contains(u"Abgeschafft"_s)));
    EXPECT_THAT(names, Contains(u"Eigenes"_s));
    EXPECT_THAT(names, Contains(u"Für alle"_s));

    // An older form is renewed, and stays switched off.
    execute(u"UPDATE FORMULAR_NT SET Aktiviert = 0, Gruppe = 3009 WHERE Name = ?"_s, {list});
    // Without a WHERE this ages the source of every form, so the update has to restore script, and
    // the group changed above with it.
    execute(u"UPDATE FORMULARSOURCE_NT SET Source = 'alt'"_s);
    const RowId row = stored(list).GetRowID();
    update();
    EXPECT_EQ(stored(list).source, script);
    EXPECT_EQ(stored(list).gruppe, cFormularNT::Fahrzeuge);
    EXPECT_FALSE(stored(list).aktiviert);
    EXPECT_EQ(stored(list).GetRowID(), row);

    // What is the same isn't written again.
    const int version = stored(list).GetVersion();
    update();
    EXPECT_EQ(stored(list).GetVersion(), version);
}

TEST_F(PrintFormUpdate, AFirmKeepsItsFormOfTheSameName)
{
    // The name is taken by a form that isn't the system's: it keeps its source, and the other
    // forms still arrive.
    addForm(list, 1, false);
    update();
    EXPECT_EQ(stored(list).source, u"eigenes");
    EXPECT_TRUE(stored(u"Gestaltung"_s).onlySystem);
}

TEST_F(PrintFormUpdate, FormsOfANewerProgramStay)
{
    addForm(list, 0, true);
    // 8 is above the 7 that the program brings, so even a system form keeps its source until the
    // entry is gone.
    execute(u"UPDATE _SYS_APP_PREFERENCES SET value = '8' WHERE key = 'PrintFormUpdate'"_s);
    update();
    EXPECT_EQ(stored(list).source, u"eigenes");
    execute(u"DELETE FROM _SYS_APP_PREFERENCES WHERE key = 'PrintFormUpdate'"_s);
    update();
    EXPECT_NE(stored(list).source, u"eigenes");
    EXPECT_EQ(mConvertDatabase::PrintFormVersion(context.GetDB()), 7);
}

// Also where another part includes it, and whatever becomes of the part later.
TEST_F(PrintFormUpdate, FormsOfUsersKeepThePartsThatTheyInclude)
{
    update();
    const QString section = stored(u"Abschnitt"_s).source;
    addForm(u"Abgeschafft"_s, 0, true, u"beep"_s);
    addForm(u"Rahmen"_s, 0, true, u"' alt\r#include \"Zeile\""_s);
    execute(u"UPDATE FORMULARSOURCE_NT SET Source = 'exit' WHERE Formular_id = "
            "(SELECT _rowid FROM FORMULAR_NT WHERE Name = 'Zeile')"_s);
    // Names are matched regardless of case, and what follows an apostrophe is a comment that must
    // stay as it is.
    addForm(
        u"Eigenes"_s, 1, false,
        u"#Include \"rahmen\" ' \"Zeile\"\r#include \"Abschnitt\"\r#include \"Zeile\"\r' #include \"Zeile\""_s);
    addForm(u"Fremdes"_s, 2, false, u"#include (\"Abgeschafft\")"_s);
    update();
    EXPECT_EQ(stored(u"Eigenes"_s).source,
              u"#Include \"Rahmen (bisher)\" ' \"Zeile\"\r#include \"Abschnitt\"\r"
              "#include \"Zeile (bisher)\"\r' #include \"Zeile\"");
    // The kept copy is adjusted too: it includes the old Zeile, not the renewed one.
    EXPECT_EQ(stored(u"Rahmen (bisher)"_s).source, u"' alt\r#include \"Zeile (bisher)\"");
    EXPECT_EQ(stored(u"Zeile (bisher)"_s).source, u"exit");
    EXPECT_FALSE(stored(u"Zeile (bisher)"_s).onlySystem);
    EXPECT_EQ(stored(u"Abgeschafft (bisher)"_s).source, u"beep");
    EXPECT_NE(stored(u"Zeile"_s).source, u"exit");
    EXPECT_EQ(stored(u"Abschnitt"_s).source, section) << "only its comments were others";

    // The next update finds another one, and a form that was made in between.
    execute(u"UPDATE FORMULARSOURCE_NT SET Source = 'beep' WHERE Formular_id = "
            "(SELECT _rowid FROM FORMULAR_NT WHERE Name = 'Zeile')"_s);
    addForm(u"Neueres"_s, 1, false, u"#include \"Zeile\""_s);
    update();
    // The name with "(bisher)" is taken by the copy whose source is "exit", so the next copy gets
    // a number.
    EXPECT_EQ(stored(u"Neueres"_s).source, u"#include \"Zeile (bisher 2)\"");
    EXPECT_EQ(stored(u"Zeile (bisher)"_s).source, u"exit");
    // Rahmen, Abgeschafft and twice Zeile.
    EXPECT_THAT(selected(u"SELECT Name FROM FORMULAR_NT WHERE Name LIKE '%(bisher%'"_s), testing::SizeIs(4));
}
