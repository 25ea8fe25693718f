#include "business/vehicles/fahrzeug.h"
#include "core/datetime.h"
#include "core/edition.h"
#include "core/progress.h"
#include "testdatabase.h"

#include <sqlite3.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Vehicles : BusinessDatabase {
    Vehicles()
    {
        execute(u"INSERT INTO FIRMA (FALand) VALUES ('Schweiz'), ('Deutschland')"_s);
        Session::current().ask = [this](const Question &question) {
            EXPECT_FALSE(context.GetDB().inTransaction());
            questions << question.message;
            return answer;
        };
    }
    ~Vehicles() override
    {
        Session::current().ask = [](const Question &) { return Answer::Cancel; };
        setEdition(Edition::Tollwick);
    }

    QStringList questions;
    Answer answer = Answer::Cancel;

    qint64 rowsOf(const QString &what)
    {
        return context.GetDB().select(u"SELECT COUNT(*) FROM "_s + what).first().value(0).toLongLong();
    }
    cFahrzeug vehicle(const QString &plate, const QString &chassis = {}, RowId firm = 1)
    {
        cFahrzeug result(context);
        result.firma_id = firm;
        result.kennzeichen = plate;
        result.fahrgestell = chassis;
        result.gesamtgewicht = result.nutzlast = 1500;
        return result;
    }
    cFahrzeug stored(const QString &plate, const QString &chassis = {}, RowId firm = 1)
    {
        cFahrzeug result = vehicle(plate, chassis, firm);
        answer = Answer::Ok;
        EXPECT_TRUE(result.Save(errors)) << said();
        answer = Answer::Cancel;
        questions.clear();
        return result;
    }
    QStringList objections(cFahrzeug record)
    {
        errors.clear();
        record.Save(errors);
        return reasons();
    }
};

const QString plateTaken =
    u"Das Kennzeichen ist nicht eindeutig (wird bereits in ein oder mehreren nicht historischen "
    "Fahrzeugen verwendet)!"_s;
const QString chassisTaken = u"Die Fahrgestellnummer ist nicht eindeutig (wird bereits verwendet)!"_s;
const QString bothTaken =
    u"Das Kennzeichen und die Fahrgestellnummer sind nicht eindeutig (werden bereits verwendet)!"_s;

} // namespace

TEST_F(Vehicles, NeedAPlateAndInSwitzerlandTheirWeights)
{
    const QString plate = u"Das Kennzeichen ist nicht vorhanden!"_s;
    cFahrzeug bare(context);
    bare.firma_id = 1;
    EXPECT_THAT(objections(bare), ElementsAre(plate, u"Das Gesamtgewicht ist nicht vorhanden!"_s,
                                              u"Der Wert für Nutz-/Sattellast ist nicht vorhanden!"_s));
    bare.firma_id = 2;
    EXPECT_THAT(objections(bare), ElementsAre(plate));
    bare.firma_id = 1;
    setEdition(Edition::Zephon);
    EXPECT_THAT(objections(bare), ElementsAre(plate));
    EXPECT_EQ(objections(vehicle(u"A"_s, {}, 0)),
              QStringList{u"Die verknüpfte Firma ist nicht vorhanden!"_s});
}

TEST_F(Vehicles, AreToldApartByChassisNumberOrElseByPlate)
{
    cFahrzeug plain = stored(u"ZH 1'"_s);
    stored(u"ZH 2"_s, u"W'1"_s);
    cFahrzeug old = vehicle(u"ZH 3"_s);
    old.historisch = true;
    ASSERT_TRUE(old.Save(errors)) << said();

    EXPECT_TRUE(plain.Save(errors)) << said(); // not taken by itself
    EXPECT_THAT(objections(vehicle(u"ZH 1'"_s)), ElementsAre(plateTaken));
    EXPECT_THAT(objections(vehicle(u"ZH 9"_s, u"W'1"_s)), ElementsAre(chassisTaken));
    EXPECT_THAT(objections(vehicle(u"ZH 2"_s, u"W'1"_s)), ElementsAre(chassisTaken, bothTaken));
    EXPECT_THAT(objections(vehicle(u"ZH 3"_s)), IsEmpty());
    EXPECT_THAT(objections(vehicle(u"ZH 1'"_s, u"W2"_s)), IsEmpty());
    cFahrzeug historic = vehicle(u"ZH 1'"_s);
    historic.historisch = true;
    EXPECT_THAT(objections(historic), IsEmpty());

    // Back in use, its plate has to be free.
    ASSERT_TRUE(old.Load(old.GetRowID(), errors));
    EXPECT_FALSE(old.BatchChange(errors, {.historisch = false}));
    EXPECT_TRUE(errors.last().msg.endsWith(plateTaken)) << said();
}

TEST_F(Vehicles, OfAnotherFirmAreAskedForBeforeTheDatabaseIsLocked)
{
    stored(u"ZH 1"_s, {}, 2);
    EXPECT_THAT(objections(vehicle(u"ZH 1"_s)),
                ElementsAre(u"Das Fahrzeug wird bereits in einer anderen Firma verwendet!"_s));
    EXPECT_THAT(questions,
                ElementsAre(u"Das Fahrzeug (ZH 1) existiert bereits in einer anderen Firma. Möchten Sie "
                            "dieses Fahrzeug trotzdem speichern?"_s));

    cFahrzeug historic = vehicle(u"ZH 1"_s);
    historic.historisch = true;
    cFahrzeug withoutWeight = vehicle(u"ZH 1"_s);
    withoutWeight.nutzlast = 0;
    questions.clear();
    EXPECT_TRUE(historic.Save(errors) && vehicle(u"ZH 1"_s, u"W1"_s).Save(errors)) << said();
    EXPECT_THAT(objections(withoutWeight).size(), 1);
    EXPECT_TRUE(vehicle(u"ZH 1"_s).Save(errors, false)) << said();
    EXPECT_THAT(questions, IsEmpty());

    execute(u"DELETE FROM FAHRZEUG WHERE Firma_id = 1"_s);
    answer = Answer::Ok;
    cFahrzeug both = vehicle(u"ZH 1"_s);
    EXPECT_TRUE(both.Save(errors)) << said();
    EXPECT_TRUE(both.Save(errors)) << said();
    EXPECT_EQ(questions.size(), 1);
}

TEST_F(Vehicles, HaveANumberOfTheirOwnInAllFirms)
{
    EXPECT_EQ(stored(u"A"_s).fahrzeug_id, 1);
    execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id) VALUES (2, 12)"_s);
    cFahrzeug first = stored(u"B"_s);
    EXPECT_EQ(first.fahrzeug_id, 13);
    ASSERT_TRUE(first.Save(errors));
    EXPECT_EQ(first.fahrzeug_id, 13);
    ASSERT_TRUE(first.Duplicate(first.GetRowID(), errors));
    EXPECT_FALSE(first.HasFahrten());
    first.kennzeichen = u"C"_s;
    ASSERT_TRUE(first.Save(errors)) << said();
    EXPECT_EQ(first.fahrzeug_id, 14);
    EXPECT_EQ(cFahrzeug::GetObject(context, errors, 14)->kennzeichen, u"C"_s);
    EXPECT_EQ(cFahrzeug::GetObject(context, errors, 12), nullptr); // of another firm

    // Without a number nothing is saved.
    sqlite3_set_authorizer(
        context.GetDB().handle(),
        [](void *, int action, const char *, const char *name, const char *, const char *) {
            return action == SQLITE_FUNCTION && qstricmp(name, "max") == 0 ? SQLITE_DENY : SQLITE_OK;
        },
        nullptr);
    EXPECT_FALSE(vehicle(u"D"_s).Save(errors, false));
    EXPECT_EQ(rowsOf(u"FAHRZEUG WHERE Kennzeichen = 'D'"_s), 0);
}

namespace {

// A vehicle 1 with a journey and a trip, and a vehicle 2 with others, which share some receipts.
struct UsedVehicles : Vehicles {
    cFahrzeug gone = stored(u"A"_s), kept = stored(u"B"_s);

    UsedVehicles()
    {
        for (
            const QString &sql : {
                u"INSERT INTO FAHRT (_rowid, Firma_id, Fahrzeug_id, Fahrt_id, Status) VALUES "
                "(11, 1, 1, 1, 0), (12, 1, 2, 1, 0), (13, 2, 1, 1, 0)"_s,
                u"INSERT INTO REISE (_rowid, Firma_id, Fahrzeug_id, Reise_id) VALUES "
                "(21, 1, 1, 5), (22, 1, 2, 6), (23, 1, 0, 7), (24, 2, 0, 5)"_s,
                u"INSERT INTO BELEG (_rowid, Firma_id, Source, Source_id, Reise_id, Text) VALUES "
                "(1, 1, 11, 11, 0, 'der Fahrt'), (2, 1, 11, 11, 6, 'der anderen Reise'), "
                "(3, 1, 12, 5, 0, 'der Reise'), (4, 1, 11, 12, 5, 'der anderen Fahrt'), "
                "(5, 1, 11, 11, 5, 'von beiden'), (6, 2, 12, 5, 0, 'der anderen Firma'), "
                "(7, 1, 0, 11, 0, 'allgemein')"_s,
                u"INSERT INTO REISEFAHRT (Firma_id, Reise_id, Fahrt_id, Fahrzeug_id) VALUES (1, 5, 1, 1), "
                "(1, 6, 1, 1), (1, 6, 1, 2)"_s,
                u"INSERT INTO TAGESPAUSCHALE (Firma_id, Reise_id) VALUES (1, 5), (1, 6), (2, 5)"_s,
                u"INSERT INTO BUCHUNGSLISTE (Firma_id, Reise_id) VALUES (1, 5), (1, 6), (2, 5)"_s,
                u"INSERT INTO VORSCHUSS (Firma_id, Reise_id) VALUES (1, 5), (1, 6), (2, 5)"_s,
                u"INSERT INTO FAHRTPROTOKOLL (Firma_id, Fahrzeug_id) VALUES (1, 1), (1, 2)"_s,
                u"INSERT INTO FAHRTVORLAGE (Firma_id, Fahrzeug_id) VALUES (1, 1), (1, 0)"_s,
                u"INSERT INTO REISEVORLAGE (Firma_id, Fahrzeug_id, _version) VALUES (1, 1, 1), (1, 2, 1)"_s,
                u"INSERT INTO ATTACHMENTITEM (_rowid, Source, Source_id, Gesperrt) VALUES "
                "(1, 13, 1, 0), (2, 13, 2, 0), (3, 11, 11, 0), (4, 12, 21, 0), (5, 18, 3, 0), (6, 18, 4, 0)"_s,
                u"INSERT INTO ATTACHMENTCHUNK (AttachmentItem_id) VALUES (1), (2), (3), (4), (5), (6)"_s,
            })
            execute(sql);
    }
};

} // namespace

TEST_F(UsedVehicles, TakeWithThemWhatBelongsToNobodyElse)
{
    QStringList uses;
    EXPECT_TRUE(gone.IsFahrzeugInUse(errors, uses));
    EXPECT_THAT(uses, ElementsAre(u"Fahrten"_s, u"Fahrtprotokolle"_s, u"Fahrtvorlagen"_s, u"Reisen"_s));
    EXPECT_EQ(errors[1].msg,
              u"Datensatzprüfung (Tabelle FAHRZEUG, Zeile 1): Das Fahrzeug kann nicht gelöscht werden, da "
              "es bereits in Fahrtprotokollen verwendet wird!"_s);
    EXPECT_TRUE(gone.HasFahrten());

    ASSERT_TRUE(gone.Delete(errors)) << said();
    EXPECT_THAT(selected(u"SELECT _rowid FROM FAHRT"_s), ElementsAre(u"12"_s, u"13"_s));
    EXPECT_THAT(selected(u"SELECT _rowid FROM REISE"_s), ElementsAre(u"22"_s, u"23"_s, u"24"_s));
    EXPECT_THAT(selected(u"SELECT Text || ' ' || Source || ' ' || Source_id || ' ' || Reise_id FROM BELEG"_s),
                ElementsAre(u"der anderen Reise 12 6 0"_s, u"der anderen Fahrt 11 12 0"_s,
                            u"der anderen Firma 12 5 0"_s, u"allgemein 0 11 0"_s));
    EXPECT_THAT(selected(u"SELECT Reise_id || ' ' || Fahrzeug_id FROM REISEFAHRT"_s), ElementsAre(u"6 2"_s));
    for (const QString &table : {u"TAGESPAUSCHALE"_s, u"BUCHUNGSLISTE"_s, u"VORSCHUSS"_s})
        EXPECT_EQ(rowsOf(table), 2) << table.toStdString();
    EXPECT_THAT(selected(u"SELECT Fahrzeug_id FROM FAHRTPROTOKOLL"_s), ElementsAre(u"2"_s));
    EXPECT_THAT(selected(u"SELECT Fahrzeug_id FROM FAHRTVORLAGE"_s), ElementsAre(u"0"_s));
    EXPECT_THAT(selected(u"SELECT Fahrzeug_id FROM REISEVORLAGE"_s), ElementsAre(u"0"_s, u"2"_s));
    EXPECT_THAT(selected(u"SELECT _rowid FROM ATTACHMENTITEM"_s), ElementsAre(u"2"_s, u"6"_s));
    EXPECT_THAT(selected(u"SELECT AttachmentItem_id FROM ATTACHMENTCHUNK"_s), ElementsAre(u"2"_s, u"6"_s));
}

TEST_F(UsedVehicles, StayWholeWhenSomethingCantBeDeleted)
{
    execute(u"UPDATE ATTACHMENTITEM SET Gesperrt = 1 WHERE _rowid = 4"_s);
    EXPECT_FALSE(gone.Delete(errors));
    EXPECT_EQ(
        errors.first().msg,
        u"Datensatzprüfung (Tabelle ATTACHMENTITEM, Zeile 4): Der Anhang kann nicht gelöscht werden, da "
        "er schreibgeschützt ist!"_s);
    EXPECT_EQ(rowsOf(u"ATTACHMENTITEM"_s), 6);
    EXPECT_EQ(rowsOf(u"FAHRT"_s), 3);
    EXPECT_EQ(gone.GetRowID(), 1);

    // A number that an older file gave twice, or not at all, says nothing about the rest.
    execute(u"UPDATE ATTACHMENTITEM SET Gesperrt = 0"_s);
    execute(u"UPDATE FAHRZEUG SET Fahrzeug_id = 1"_s);
    EXPECT_TRUE(gone.Delete(errors)) << said();
    EXPECT_EQ(rowsOf(u"FAHRT"_s), 3);
    execute(u"UPDATE FAHRZEUG SET Fahrzeug_id = 0"_s);
    ASSERT_TRUE(kept.Load(kept.GetRowID(), errors) && kept.Delete(errors)) << said();
    EXPECT_EQ(rowsOf(u"REISE"_s), 4);
}

TEST_F(UsedVehicles, StayWithAllTheirYearsWhenTheUserStops)
{
    struct Stopping : Progress {
        void refresh() override { stop(); }
    };
    execute(u"INSERT INTO FAHRT (Firma_id, Fahrzeug_id, Fahrt_id, Status) WITH RECURSIVE n(i) AS (SELECT 2 "
            "UNION ALL SELECT i + 1 FROM n WHERE i < 1000) SELECT 1, 1, i, 0 FROM n"_s);
    const int journeys = rowsOf(u"FAHRT"_s);
    const auto before =
        std::exchange(Session::current().newProgress, [] { return std::make_unique<Stopping>(); });
    EXPECT_FALSE(gone.Delete(errors));
    Session::current().newProgress = before;
    EXPECT_EQ(rowsOf(u"FAHRT"_s), journeys);
    EXPECT_TRUE(gone.Delete(errors)) << said();
    EXPECT_EQ(rowsOf(u"FAHRT"_s), 2);
}

TEST_F(Vehicles, AreFoundByWhatIsKnownOfThem)
{
    struct {
        const char16_t *plate, *type, *fuel, *notes;
        int status, art;
        bool historic;
    } const rows[] = {{u"ZH 2", u"Volta'3", u"Diesel", u"", 1, 1, false},
                      {u"ZH 1", u"", u"Benzin", u"Winterreifen", 0, 2, false},
                      {u"ZH 3", u"VOLTA'3", u"diesel", u"", 1, 1, true},
                      {u"ZH 1", u"Ampere", u"", u"", 1, 1, true}};
    for (const auto &row : rows) {
        cFahrzeug one = vehicle(QString::fromUtf16(row.plate));
        one.typ = QString::fromUtf16(row.type);
        one.kraftstoff = QString::fromUtf16(row.fuel);
        one.notizen = QString::fromUtf16(row.notes);
        one.status = row.status;
        one.art = row.art;
        one.historisch = row.historic;
        ASSERT_TRUE(one.Save(errors)) << said();
    }
    stored(u"ZH 7"_s, {}, 2);

    const auto found = [&](const Dictionary &search) {
        QString numbers;
        for (const cFahrzeug &one : cFahrzeug::GetList(context, errors, search))
            numbers += QString::number(one.fahrzeug_id);
        return numbers;
    };
    EXPECT_EQ(found({}).size(), 4);
    EXPECT_EQ(found({{u"status"_s, 2}}), u"2"_s);
    EXPECT_EQ(found({{u"art"_s, 1}, {u"historischAusblenden"_s, true}}), u"1"_s);
    EXPECT_EQ(found({{u"hersteller"_s, u"a'3"_s}}), u"13"_s);
    EXPECT_EQ(found({{u"hersteller"_s, u"reifen"_s}}), QString());
    EXPECT_EQ(found({{u"notiz"_s, u"reifen"_s}}), u"2"_s);

    EXPECT_EQ(cFahrzeug::GetObjectViaKennzeichen(context, errors, u"ZH 1"_s)->fahrzeug_id, 2);
    EXPECT_EQ(cFahrzeug::GetObjectViaKennzeichen(context, errors, u"ZH 3"_s), nullptr);
    EXPECT_TRUE(cFahrzeug::KennzeichenExists(context, u"ZH 1"_s));
    EXPECT_FALSE(cFahrzeug::KennzeichenExists(context, u"ZH 3"_s));
    ASSERT_TRUE(vehicle(u"ZH 1"_s, u"W1"_s).Save(errors));
    EXPECT_EQ(cFahrzeug::GetObjectViaKennzeichen(context, errors, u"ZH 1"_s), nullptr); // which one?
    EXPECT_EQ(cFahrzeug::GetValueRowIDViaKennzeichen(context, errors, u"ZH 1"_s), 2);
    EXPECT_TRUE(cFahrzeug::Exist(context, *cFahrzeug::GetObject(context, errors, 3)));
    EXPECT_FALSE(cFahrzeug::Exist(context, vehicle(u"ZH 3"_s)));

    EXPECT_THAT(cFahrzeug::GetListKennzeichen(context, errors), ElementsAre(u"ZH 1"_s, u"ZH 1"_s, u"ZH 2"_s));
    EXPECT_THAT(cFahrzeug::TypGetMenuList(context, errors),
                ElementsAre(MenuRow{u"Ampere"_s, {}}, MenuRow{u"Volta'3"_s, {}}));
    EXPECT_EQ(cFahrzeug::KraftstoffartGetMenuList(context, errors).size(), 2);
    const Dictionary volta{{u"hersteller"_s, u"volta"_s}};
    EXPECT_THAT(cFahrzeug::GetMenuList(context, errors, true, volta),
                ElementsAre(MenuRow{u"Alle Fahrzeuge"_s, {}}, MenuRow{u"ZH 2, Volta'3"_s, u"1"_s},
                            MenuRow{u"ZH 3, VOLTA'3 (historisch)"_s, u"3"_s}));
    EXPECT_THAT(cFahrzeug::GetMenuList(context, errors, true, {{u"hersteller"_s, u"nichts"_s}}),
                ElementsAre(MenuRow{u"Kein Fahrzeug"_s, {}}));
    EXPECT_TRUE(errors.isEmpty()) << said();
}

TEST_F(Vehicles, AreDueForInspection)
{
    const QDate today = mDateTime::GetCurrentDate();
    for (const auto &[plate, day] : {std::pair{u"C"_s, today},
                                     {u"A"_s, QDate(2001, 2, 3)},
                                     {u"B"_s, QDate()},
                                     {u"D"_s, today.addDays(1)}}) {
        cFahrzeug one = vehicle(plate);
        one.tuev = day;
        ASSERT_TRUE(one.Save(errors)) << said();
    }
    const auto due = cFahrzeug::GetListTuev(context, errors, today);
    ASSERT_EQ(due.size(), 2);
    EXPECT_EQ(due[0].kennzeichen + due[1].kennzeichen, u"AC"_s);
    EXPECT_EQ(cFahrzeug::GetTODOAnzahlTuev(context), 2);
}

TEST_F(Vehicles, ChangeTogetherAndWithJourneys)
{
    cFahrzeug one = stored(u"ZH 1"_s);
    one.tuev = one.letzterTuev = QDate(2024, 5, 1);
    one.gesamtgewicht = 0; // as old vehicles are
    ASSERT_TRUE(one.Save(errors, false));
    const QDate bought(2020, 1, 2), sold(2024, 6, 30);
    EXPECT_TRUE(one.BatchChange(errors, {.art = 2,
                                         .status = cFahrzeug::Privat,
                                         .historisch = true,
                                         .uebernahmeFirma = bought,
                                         .abgangFirma = sold,
                                         .tuev = QDate()}))
        << said();
    ASSERT_TRUE(one.Load(one.GetRowID(), errors));
    EXPECT_EQ(one.art, 2);
    EXPECT_EQ(one.status, cFahrzeug::Privat);
    EXPECT_TRUE(one.historisch);
    EXPECT_EQ(std::pair(one.uebernahmeFirma, one.abgangFirma), std::pair(bought, sold));
    EXPECT_EQ(one.tuev, QDate());
    EXPECT_EQ(one.letzterTuev, QDate(2024, 5, 1));
    EXPECT_TRUE(one.BatchChange(errors, {.historisch = false})) << said();

    cFahrzeug imported = vehicle(u"ZH 2"_s, {}, 0);
    imported.notizen = u"weg damit"_s;
    EXPECT_TRUE(cFahrzeug::CreateNew(context, imported, errors)) << said();
    EXPECT_TRUE(imported.SetKmAnfang(1200, errors)) << said();
    ASSERT_TRUE(imported.Load(imported.GetRowID(), errors));
    EXPECT_EQ(imported.notizen, u"Neues Fahrzeug (automatisch erzeugt!)"_s);
    EXPECT_EQ(imported.anfangkmstand, 1200);
    cFahrzeug again = vehicle(u"ZH 2"_s);
    EXPECT_FALSE(cFahrzeug::CreateNew(context, again, errors));
    EXPECT_EQ(errors.last().msg, u"Das Fahrzeug 'ZH 2' konnte nicht angelegt werden!"_s);
}

TEST_F(Vehicles, HaveTheKindsOfTheEdition)
{
    EXPECT_EQ(cFahrzeug::GetArt(1), u"Personenwagen"_s);
    setEdition(Edition::Zephon);
    EXPECT_EQ(cFahrzeug::GetArt(1), u"Kraftwagen"_s);
    EXPECT_EQ(cFahrzeug::GetArt(2), u"Motorrad/Motorroller"_s);
    EXPECT_EQ(cFahrzeug::GetArt(4), QString());
    EXPECT_EQ(cFahrzeug::GetPrefixFahrzeugArt(cFahrzeug::Dienst), u"D"_s);
    EXPECT_EQ(cFahrzeug::GetPrefixFahrzeugArt(2), QString());
    EXPECT_TRUE(cFahrzeug::GetIconFahrzeugArt(2).isNull());
    EXPECT_EQ(cFahrzeug::GetIconFahrzeugArt(cFahrzeug::Privat).pixmap(16).toImage().pixelColor(1, 7),
              QColor(0xCF884C));
}
