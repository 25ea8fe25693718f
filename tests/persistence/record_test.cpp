#include "core/session.h"
#include "persistence/idcache.h"
#include "persistence/lookup.h"

#include "support/newdatabase.h"

#include <gmock/gmock.h>

#include <numeric>

namespace {

class cDing : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString name;
    int art = 0;
    QDate datum;
    QByteArray bild;
    QStringList children; // saved as rows of their own; one without a name fails
    bool changed = true;

    const FieldTable &fields() const override
    {
        static const FieldTable table("DING", "Name",
                                      {field<&cDing::name>("Name"), field<&cDing::art>("Art"),
                                       field<&cDing::datum>("Datum"), field<&cDing::bild>("Bild", Heavy)});
        return table;
    }

protected:
    bool NewDataChanged() override { return changed; }
    void check(Check &c) override
    {
        c.require(!name.isEmpty(), u"Der Name ist nicht vorhanden!"_s);
        c.unique("Name", name, u"Der Name ist nicht eindeutig (wird bereits verwendet)!"_s);
        c.firm();
    }
    bool NewSaveCascade(ErrorList &errors) override
    {
        for (const QString &child : children) {
            cDing row(context());
            row.firma_id = firma_id;
            row.name = child;
            if (!row.Save(errors))
                return false;
        }
        return true;
    }
};

struct Records : testing::Test {
    ErrorList errors;
    iQueryContext context{3, 7, newDatabase(errors)};

    void SetUp() override
    {
        context.GetDB().execute(
            u"CREATE TABLE DING(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, "
            "Firma_id INTEGER, Name VARCHAR COLLATE NOCASE, Art INTEGER, Datum DATE, Bild BLOB)"_s);
        context.GetDB().execute(u"CREATE TABLE _SYS_APP_PREFERENCES(key VARCHAR, value VARCHAR)"_s);
    }
    cDing ding(const QString &name)
    {
        cDing result(context);
        result.firma_id = 3;
        result.name = name;
        return result;
    }
};

} // namespace

TEST_F(Records, AreSavedLoadedAndDeleted)
{
    cDing first = ding(u"Größe"_s);
    first.datum = {2024, 2, 29};
    first.bild = "x";
    ASSERT_TRUE(first.Save(errors));
    first.art = 4;
    ASSERT_TRUE(first.Save(errors));
    EXPECT_EQ(first.GetVersion(), 2);

    cDing second(context);
    ASSERT_TRUE(second.Load(u"größe"_s, errors) || second.Load(u"Größe"_s, errors));
    EXPECT_EQ(second.GetRowID(), first.GetRowID());
    EXPECT_EQ(second.datum, first.datum);
    EXPECT_EQ(second.bild, first.bild);
    EXPECT_EQ(second.art, 4);
    EXPECT_TRUE(second.GetTimestamp().isValid());

    errors.clear();
    ASSERT_TRUE(second.Delete(errors));
    EXPECT_TRUE(second.isNew() && second.name.isEmpty());
    EXPECT_FALSE(second.Load(first.GetRowID(), errors));
    ASSERT_EQ(errors.size(), 1);
    EXPECT_EQ(errors[0].msg, u"Datenbankfehler (Tabelle DING): Datensatz konnte nicht geladen werden."_s);
}

TEST_F(Records, NeverGetTheIdentifierOfADeletedOne)
{
    cDing kept = ding(u"A"_s), first = ding(u"B"_s);
    ASSERT_TRUE(kept.Save(errors) && first.Save(errors));
    cDing shown(context); // in the window of somebody else, in the same second
    ASSERT_TRUE(shown.Load(first.GetRowID(), errors));
    ASSERT_TRUE(first.Delete(errors));
    cDing later = ding(u"C"_s), next = ding(u"D"_s);
    ASSERT_TRUE(later.Save(errors) && next.Save(errors));
    EXPECT_EQ(later.GetRowID(), 3);
    EXPECT_EQ(next.GetRowID(), 4);
    EXPECT_FALSE(shown.Save(errors));

    ASSERT_TRUE(next.Delete(errors) && kept.Delete(errors) && later.Delete(errors));
    cDing last = ding(u"E"_s);
    ASSERT_TRUE(last.Save(errors));
    EXPECT_EQ(last.GetRowID(), 5);
}

TEST_F(Records, AreNotTakenForALaterOneWithTheirIdentifier)
{
    cDing shown = ding(u"A"_s);
    ASSERT_TRUE(shown.Save(errors));
    ASSERT_TRUE(context.GetDB().execute(u"UPDATE DING SET _timestamp = '2020-01-01 00:00:00'"_s));
    ASSERT_TRUE(shown.Load(shown.GetRowID(), errors));
    ASSERT_TRUE(context.GetDB().execute(u"DELETE FROM DING"_s)); // with all that belonged to another record
    cDing later = ding(u"B"_s);
    ASSERT_TRUE(later.Save(errors));
    ASSERT_EQ(later.GetRowID(), shown.GetRowID());

    EXPECT_FALSE(shown.Save(errors) || shown.Delete(errors));
    EXPECT_EQ(errors.size(), 2);
    ASSERT_TRUE(later.Load(later.GetRowID(), errors));
    EXPECT_EQ(later.name, u"B"_s);
}

TEST_F(Records, AreRefusedForAFirmThatSomebodyHasDeleted)
{
    Database &database = context.GetDB();
    database.execute(u"CREATE TABLE FIRMA(_rowid INTEGER PRIMARY KEY)"_s);
    database.execute(u"INSERT INTO FIRMA VALUES (3)"_s);
    EXPECT_TRUE(ding(u"vorher"_s).Save(errors));
    database.execute(u"DELETE FROM FIRMA"_s);
    database.execute(u"INSERT INTO _SYS_APP_PREFERENCES VALUES ('Geloescht_FIRMA', '3')"_s);
    EXPECT_FALSE(ding(u"nachher"_s).Save(errors));
    EXPECT_TRUE(cErrorLog::LogToString(errors).contains(u"Die verknüpfte Firma ist nicht vorhanden!"_s));
}

TEST_F(Records, ReportEveryFailedCheckAtOnce)
{
    ASSERT_TRUE(ding(u"A"_s).Save(errors));
    cDing twin = ding(u"A"_s);
    twin.firma_id = 0;
    EXPECT_TRUE(twin.Save(errors) == false && twin.isNew());
    EXPECT_EQ(errors.size(), 2); // the firm, and that it was not created; the name is free in firm 0
    twin.firma_id = 3;
    errors.clear();
    EXPECT_FALSE(twin.Save(errors));
    EXPECT_EQ(errors[0].msg, u"Datensatzprüfung (Tabelle DING, Zeile 0): Der Name ist nicht eindeutig (wird "
                             "bereits verwendet)!"_s);
}

TEST_F(Records, AreNotBlamedForWhatTheDatabaseCannotAnswer)
{
    ASSERT_TRUE(context.GetDB().execute(u"ALTER TABLE DING RENAME TO FORT"_s));
    EXPECT_FALSE(ding(u"A"_s).Save(errors));
    ASSERT_EQ(errors.size(), 2);
    EXPECT_EQ(errors[0].msg, u"no such table: DING"_s);
    EXPECT_TRUE(errors[1].msg.endsWith(u"Datensatz konnte nicht erzeugt werden."_s));
}

TEST_F(Records, TravelAsJsonByTheirColumns)
{
    cDing saved = ding(u"A"_s);
    saved.art = 4;
    saved.datum = {2024, 2, 29};
    ASSERT_TRUE(saved.Save(errors));
    Dictionary json = saved.Serialize2JSON();
    EXPECT_EQ(json,
              (Dictionary{{u"JSON_KLASSENNAME"_s, saved.className()}, {u"Name"_s, u"A"_s}, {u"Art"_s, 4}}));
    EXPECT_EQ(saved.itemDatas().text(u"classname"_s), saved.className());

    json.set(u"art"_s, 5.0);
    json.set(u"datum"_s, u"2024-03-01"_s);
    cDing copy(context);
    ASSERT_TRUE(copy.LoadFromJSON(json));
    EXPECT_TRUE(copy.isNew() && copy.name == u"A"_s && copy.art == 5);
    EXPECT_EQ(copy.datum, QDate(2024, 3, 1));
}

TEST_F(Records, AreNewInAnotherDatabase)
{
    cDing moved = ding(u"A"_s);
    ASSERT_TRUE(moved.Save(errors));
    context = context.withDatabase(newDatabase(errors));
    SetUp();
    moved.SetDB(context.database());
    ASSERT_TRUE(moved.isNew() && moved.Save(errors));
    EXPECT_EQ(list<cDing>(context, errors).size(), 1u);
}

TEST_F(Records, ArePreparedWithoutBeingWritten)
{
    cDing prepared = ding({});
    EXPECT_TRUE(prepared.Prepare(errors) && prepared.isNew());
    prepared.name = u"A"_s;
    ASSERT_TRUE(prepared.Save(errors));
    ASSERT_TRUE(ding(u"B"_s).Save(errors));
    context.GetDB().execute(u"UPDATE DING SET _version = 5 WHERE Name = 'A'"_s);
    EXPECT_FALSE(prepared.Prepare(errors)); // someone else has saved it
    EXPECT_EQ(errors.size(), 1);
}

TEST_F(Records, AreNotWrittenWithoutAChange)
{
    cDing same = ding(u"A"_s);
    same.changed = false;
    ASSERT_TRUE(same.Save(errors)); // a new one always
    same.name.clear();
    EXPECT_TRUE(same.Save(errors)); // also unchecked
    EXPECT_EQ(same.GetVersion(), 1);
    EXPECT_FALSE(same.lastUpdateStatus);
    EXPECT_TRUE(exists<cDing>(context, u"Name"_s, u"A"_s));
    same.name = u"B"_s;
    same.changed = true;
    EXPECT_TRUE(same.Save(errors) && same.lastUpdateStatus);
}

TEST_F(Records, FailTheCheckWhoseQueryFails)
{
    cDing stored = ding(u"A"_s);
    ASSERT_TRUE(stored.Save(errors));
    Check c(stored, errors);
    EXPECT_TRUE(c.changed("Name", u"A"_s).isNull());
    EXPECT_TRUE(c.passed());
    EXPECT_TRUE(c.changed("Fehlt", u"A"_s).isNull());
    EXPECT_FALSE(c.passed());
}

TEST_F(Records, LoseAgainstAnEarlierSave)
{
    cDing mine = ding(u"A"_s);
    ASSERT_TRUE(mine.Save(errors));
    cDing theirs(context);
    ASSERT_TRUE(theirs.Load(mine.GetRowID(), errors));
    ASSERT_TRUE(theirs.Save(errors));
    mine.name = u"B"_s;
    EXPECT_FALSE(mine.Save(errors));
    EXPECT_EQ(
        errors.last().msg,
        u"Datenbankfehler (Tabelle DING, Zeile 1): Datensatz wurde bereits von einem anderen Benutzer "
        "oder Prozess geändert/gelöscht. Gibt es ihn noch, öffnen Sie ihn neu, und ändern Sie ihn dort. "
        "Was Sie eingegeben haben, können Sie vorher aus den Feldern kopieren."_s);
    EXPECT_EQ(mine.name, u"B"_s);
    EXPECT_TRUE(mine.GetRowID() == 1 && mine.GetVersion() == 1);
}

TEST_F(Records, AreNewAgainWhenTheirTransactionFails)
{
    cDing failing = ding(u"A"_s);
    failing.children = QStringList{u"B"_s, {}};
    EXPECT_FALSE(failing.Save(errors));
    EXPECT_TRUE(failing.isNew());

    std::vector<cDing> moved;
    {
        Transaction transaction(context.GetDB(), errors);
        moved.push_back(ding(u"B"_s));
        ASSERT_TRUE(moved[0].Save(errors));
        for (int i = 0; i < 10; ++i)
            moved.push_back(ding(QString::number(i)));
        EXPECT_FALSE(moved[0].isNew());
    }
    EXPECT_TRUE(moved[0].isNew());
    EXPECT_EQ(count(context, moved[0].fields(), {}), 0);
    EXPECT_TRUE(moved[0].Save(errors));
}

TEST_F(Records, LeaveNothingHalfWrittenWhenTheyFailAmongOthers)
{
    Transaction transaction(context.GetDB(), errors);
    const std::vector<std::pair<QString, QStringList>> families = {
        {u"A"_s, {}},
        {u"B"_s, {u"B1"_s, {}}}, // fails behind its first child
        {u"C"_s, {{}}},          // fails with nothing but its own row written
        {u"D"_s, {u"D1"_s, u"D2"_s}},
        {u"E"_s, {u"D2"_s}}, // a name twice
    };
    QStringList saved;
    for (const auto &[name, children] : families) {
        cDing parent = ding(name);
        parent.children = children;
        if (parent.Save(errors))
            saved << name;
        EXPECT_EQ(parent.isNew(), !saved.contains(name));
    }
    ASSERT_TRUE(transaction.commit());
    EXPECT_THAT(saved, testing::ElementsAre(u"A"_s, u"D"_s));
    EXPECT_THAT(context.GetDB().select(u"SELECT Name FROM DING ORDER BY Name"_s).texts(),
                testing::ElementsAre(u"A"_s, u"D"_s, u"D1"_s, u"D2"_s));
}

TEST_F(Records, KeepWhatAListDidNotLoad)
{
    cDing saved = ding(u"A"_s);
    saved.bild = "x";
    ASSERT_TRUE(saved.Save(errors));
    std::vector<cDing> found = list<cDing>(context, errors, {.order = u"-name"_s});
    ASSERT_EQ(found.size(), 1u);
    EXPECT_TRUE(found[0].bild.isEmpty());
    found[0].art = 9;
    ASSERT_TRUE(found[0].Save(errors));
    ASSERT_TRUE(saved.Load(saved.GetRowID(), errors));
    EXPECT_EQ(saved.bild, "x");
    EXPECT_EQ(saved.art, 9);
}

TEST_F(Records, AreFoundWithinTheirFirm)
{
    for (const char16_t *name : {u"b", u"A"})
        ASSERT_TRUE(ding(QString::fromUtf16(name)).Save(errors));
    const iQueryContext other = context.withFirma(4);
    EXPECT_TRUE(list<cDing>(other, errors).empty());
    EXPECT_FALSE(exists<cDing>(other, u"Name"_s, u"A"_s));
    EXPECT_TRUE(exists<cDing>(context, u"Name"_s, u"A"_s));
    EXPECT_EQ(nextNumber(context, ding({}).fields(), u"Art"_s), 1);
    const cMenuList rows = menu(context, errors, ding({}).fields(), u"Name"_s);
    EXPECT_THAT(rows, testing::ElementsAre(MenuRow{u"A"_s, u"2"_s}, MenuRow{u"b"_s, u"1"_s}));
    EXPECT_TRUE(byKey<cDing>(context, errors, u"A"_s));
    EXPECT_FALSE(byKey<cDing>(context, errors, u"C"_s));
    EXPECT_TRUE(errors.isEmpty());
    const auto byIdentifier = CreateIDCache(list<cDing>(context, errors));
    EXPECT_EQ(byIdentifier.size(), 2u);
    EXPECT_EQ(byIdentifier.at(2).name, u"A"_s);

    Selection many, names;
    many.among(u"_rowid"_s, QList<RowId>(5000, 2));
    EXPECT_EQ(list<cDing>(context, errors, many).size(), 1u);
    QList<RowId> selected(50000);
    std::iota(selected.begin(), selected.end(), 2);
    EXPECT_EQ(list<cDing>(context, errors, withIds(selected)).size(), 1u);
    names.among(u"Name"_s, QStringList{u"a"_s, u"c"_s});
    EXPECT_EQ(list<cDing>(context, errors, names).size(), 1u);

    // An order that is no column never reaches the database.
    EXPECT_EQ(list<cDing>(context, errors, {.order = u"Name; DROP TABLE DING"_s}).size(), 2u);
}
