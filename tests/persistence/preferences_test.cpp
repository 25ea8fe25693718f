#include "core/userpreferences.h"
#include "persistence/preferences.h"
#include "testdatabase.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Preferences : BusinessDatabase {
    ErrorList shown;
    std::function<void(const ErrorList &)> show =
        std::exchange(Session::current().showErrors, [this](const ErrorList &errors) { shown += errors; });

    Preferences()
    {
        Session::current().userId = 5;
        LoadGlobalPreferences();
        LoadUserPreferences();
    }
    ~Preferences() override
    {
        Session::current().userId = 0;
        Session::current().showErrors = show;
        userPref().clear();
        globalPref().clear();
    }

    void execute(const QString &sql)
    {
        ASSERT_TRUE(context.GetDB().execute(sql)) << context.GetDB().errorMessage().toStdString();
    }
    QStringList stored()
    {
        return context.GetDB()
            .select(u"SELECT User_ID || ' ' || Kind || ' ' || Name || ' ' || Type || ' ' || Value FROM PREF "
                    "ORDER BY User_ID, Kind, Name"_s)
            .texts();
    }
};

} // namespace

TEST_F(Preferences, ComeBackWithTheirTypes)
{
    pListGlobal()->SetInteger(u"BackupVersions"_s, -3);
    const auto list = GetUserPrefInstance(u"pList_wReise"_s);
    list->SetDouble(u"Breite"_s, 1.5);
    list->SetDate(u"Tag"_s, {2024, 2, 29});
    list->SetColor(u"Farbe"_s, Qt::red);
    list->SetVariant(u"Spalten"_s, QStringList{u"a"_s, u"ö"_s});
    list->SetVariant(u"Groß"_s, qint64(5000000000));
    list->SetBoolean(u""_s, true);
    SaveGlobalPreferences();
    SaveUserPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"-1 pList_cApp BackupVersions integer -3"_s,
                                      u"5 pList_wReise Breite double P/gAAAAAAAA="_s,
                                      u"5 pList_wReise Farbe color 255,0,0"_s,
                                      u"5 pList_wReise Spalten stringarray 000002000001a000001ö"_s,
                                      u"5 pList_wReise Tag date 2024-02-29"_s));

    execute(
        u"INSERT INTO PREF (Kind, User_ID, Name, Type, Value) VALUES ('PLIST_wreise', 5, 'Ja', 'Boolean', "
        "'ja'), ('pList_wReise', 5, 'x', 'object', ''), ('pList_wReise', 5, 'PLIST_API1', 'string', 'x')"_s);
    list->ClearAll();
    LoadGlobalPreferences();
    LoadUserPreferences();
    const auto loaded = GetUserPrefInstance(u"pList_wReise"_s);
    EXPECT_EQ(pListGlobal()->GetInteger(u"BackupVersions"_s), -3);
    EXPECT_EQ(loaded->GetDouble(u"Breite"_s), 1.5);
    EXPECT_EQ(loaded->GetDate(u"Tag"_s), QDate(2024, 2, 29));
    EXPECT_TRUE(loaded->GetBoolean(u"Ja"_s));
    EXPECT_EQ(loaded->propertys.size(), 5);
}

TEST_F(Preferences, AreWrittenOnlyWhereTheyChanged)
{
    pListUser()->SetBoolean(u"a"_s, true);
    GetUserPrefInstance(u"pList_b"_s)->SetBoolean(u"b"_s, true);
    GetUserPrefInstance(u"pList_c"_s)->SetBoolean(u"c"_s, true);
    SaveUserPreferences();
    const qint64 before = context.GetDB().select(u"SELECT total_changes()"_s).first().value(0).toLongLong();
    SaveUserPreferences();
    EXPECT_EQ(context.GetDB().select(u"SELECT total_changes()"_s).first().value(0).toLongLong(), before);

    execute(u"UPDATE PREF SET Value = 'False' WHERE Name = 'b'"_s); // on another computer
    pListUser()->SetBoolean(u"a"_s, false);
    userPref().pop_back();
    SaveUserPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"5 pList_b b boolean False"_s, u"5 pList_cApp a boolean False"_s));
}

// Both programs were open when the other one changed something in the same list.
TEST_F(Preferences, OfTwoProgramsAreBothKept)
{
    for (const QString &key : {u"a"_s, u"b"_s, u"c"_s, u"d"_s})
        pListGlobal()->SetInteger(key, 1);
    SaveGlobalPreferences();
    execute(u"UPDATE PREF SET Value = 2 WHERE Name IN ('a', 'b')"_s);
    execute(u"DELETE FROM PREF WHERE Name = 'c'"_s);
    pListGlobal()->SetInteger(u"b"_s, 3);
    pListGlobal()->Clear(u"d"_s);
    pListGlobal()->SetInteger(u"e"_s, 3);
    SaveGlobalPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"-1 pList_cApp a integer 2"_s, u"-1 pList_cApp b integer 3"_s,
                                      u"-1 pList_cApp e integer 3"_s));
}

TEST_F(Preferences, ThatCouldNotBeLoadedAreNotOverwritten)
{
    pListUser()->SetBoolean(u"a"_s, true);
    SaveUserPreferences();
    execute(u"ALTER TABLE PREF RENAME TO AWAY"_s);
    LoadUserPreferences();
    execute(u"ALTER TABLE AWAY RENAME TO PREF"_s);
    pListUser()->SetBoolean(u"b"_s, true);
    SaveUserPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"5 pList_cApp a boolean True"_s));
    EXPECT_THAT(shown, IsEmpty());
}

// "System" has the identifier of nobody.
TEST_F(Preferences, OfTheBuiltInUserAreKeptWhenHeHasGone)
{
    Session &session = Session::current();
    session.userId = 0;
    session.isSystemUser = true;
    LoadUserPreferences();
    pListUser()->SetBoolean(u"a"_s, true);
    SaveUserPreferences();
    session.isSystemUser = false;
    pListUser()->SetBoolean(u"a"_s, false);
    SaveUserPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"0 pList_cApp a boolean True"_s));
}

TEST_F(Preferences, SayWhenTheyCanNotBeSaved)
{
    if (!context.GetDB().handle())
        GTEST_SKIP() << "A server runs no triggers.";
    pListUser()->SetBoolean(u"a"_s, true);
    SaveUserPreferences();
    execute(u"CREATE TRIGGER broken BEFORE INSERT ON PREF BEGIN SELECT RAISE(FAIL, 'kaputt'); END"_s);
    pListUser()->SetBoolean(u"a"_s, false);
    SaveUserPreferences();
    pListGlobal()->SetBoolean(u"b"_s, true);
    SaveGlobalPreferences(); // who quits has them saved several times, and needs one message
    ASSERT_EQ(shown.size(), 2);
    EXPECT_EQ(shown[0].msg, u"kaputt"_s);
    EXPECT_EQ(shown[1].msg, u"Die Einstellungen konnten nicht gesichert werden!"_s);
    EXPECT_THAT(stored(), ElementsAre(u"5 pList_cApp a boolean True"_s));
    execute(u"DROP TRIGGER broken"_s);
    SaveUserPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"5 pList_cApp a boolean False"_s));
}

TEST_F(Preferences, StartAnewWhenTheUserWantsIt)
{
    GetUserPrefInstance(u"pList_b"_s)->SetBoolean(u"b"_s, true);
    SaveUserPreferences();
    LoadUserPreferences(true);
    ASSERT_EQ(userPref().size(), 1);
    EXPECT_EQ(userPref()[0], pListUser());
    EXPECT_EQ(pListUser()->propertys.size(), 0);
    EXPECT_EQ(stored().size(), 1);
    pListUser()->SetBoolean(u"a"_s, true);
    SaveUserPreferences();
    EXPECT_THAT(stored(), ElementsAre(u"5 pList_cApp a boolean True"_s));
}

TEST_F(Preferences, AreDeletedForOneUserOrForAll)
{
    const QString others = u"INSERT INTO PREF (Kind, User_ID, Name, Type, Value) VALUES "
                           "('k', 6, 'Warning_x', 'string', ''), ('k', 6, 'y', 'string', ''), "
                           "('k', -1, 'PLIST_API', 'string', '')"_s;
    execute(others);
    pListGlobal()->SetBoolean(u"warning_a"_s, true);
    pListUser()->SetBoolean(u"a"_s, true);
    const auto held = pListUser();
    EXPECT_TRUE(cBLFunctions::PrefsResetWarnings(errors)) << said();
    EXPECT_EQ(pListUser(), held); // by an open window, whose changes go on being saved
    EXPECT_THAT(stored(), ElementsAre(u"-1 k PLIST_API string "_s, u"5 pList_cApp a boolean True"_s,
                                      u"6 k y string "_s));
    EXPECT_FALSE(pListGlobal()->HasKey(u"Warning_A"_s));

    EXPECT_TRUE(cBLFunctions::PrefsDeleteUser(5, errors)) << said();
    EXPECT_FALSE(pListUser()->HasKey(u"a"_s));
    EXPECT_EQ(stored().size(), 2);
    EXPECT_TRUE(cBLFunctions::PrefsDeleteUser(cBLFunctions::everybody, errors)) << said();
    EXPECT_THAT(stored(), ElementsAre(u"-1 k PLIST_API string "_s));
}

// Of one user or of the database: the others, and what is the same, stay untouched.
TEST_F(Preferences, ReplaceAllListsOfTheirOwner)
{
    using namespace cBLFunctions;
    const auto list = [](const QString &name, bool global, const QVariant &value) {
        const auto list = std::make_shared<cPropertyList>(name, global);
        list->SetVariant(u"a"_s, value);
        return list;
    };
    ASSERT_TRUE(PrefsSetList(context, {list(u"x"_s, true, 1)}, errors)) << said();
    ASSERT_TRUE(PrefsSetList(context, {list(u"x"_s, false, 1), list(u"y"_s, false, 1)}, errors)) << said();
    const QString row = u"SELECT _rowid FROM PREF WHERE User_ID = 5 AND Kind = 'x'"_s;
    const QStringList before = selected(row);
    ASSERT_TRUE(PrefsSetList(context, {list(u"X"_s, false, 1), list(u"z"_s, false, 2)}, errors)) << said();
    EXPECT_EQ(selected(row), before);
    const QStringList now{u"-1 x a integer 1"_s, u"5 x a integer 1"_s, u"5 z a integer 2"_s};
    EXPECT_EQ(stored(), now);

    EXPECT_FALSE(PrefsSetList(context, {}, errors));
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_FALSE(PrefsSetList(context, {list(u"v"_s, false, 1), list(u""_s, false, 1)}, errors));
    EXPECT_THAT(reasons(), ElementsAre(u"PList ist ungültig."_s));
    EXPECT_EQ(stored(), now);
}
