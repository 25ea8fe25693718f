#include "business/conversion/migrations.h"
#include "business/conversion/olddatabase.h"
#include "core/edition.h"

#include <span>

namespace {

// The firms that have the account ?1 and lack the account ?2.
const QString firmsToRename = u"(SELECT Firma_id FROM KONTO WHERE Bezeichnung = ?1 EXCEPT SELECT Firma_id "
                              "FROM KONTO WHERE Bezeichnung = ?2)"_s;

// Receipts name their accounts, and follow them to their new names. A firm that has another account of that
// name keeps both.
void renameAccount(OldDatabase &database, const QString &name, const QString &newName,
                   const QString &condition = u"1"_s)
{
    database.run(
        u"UPDATE KONTO SET Bezeichnung = ?2 WHERE Bezeichnung = ?1 AND %1 AND Firma_id IN "_s.arg(condition) +
            firmsToRename,
        {name, newName});
    for (const QString &column : {u"Text"_s, u"Zahlungsart"_s})
        database.run(u"UPDATE BELEG SET %1 = ?1 WHERE %1 = ?2 AND Firma_id IN "_s.arg(column) + firmsToRename,
                     {newName, name});
}

// An account whose number tells which chart it is of; "%" stands for any digits.
struct Typical {
    const char16_t *name, *skr04, *skr03 = u"";
};

// Finds firms with at least so many accounts of a chart.
QString firmsLike(std::span<const Typical> accounts, const char16_t *Typical::*chart, int atLeast)
{
    QStringList conditions;
    for (const Typical &account : accounts) {
        conditions << u"Bezeichnung LIKE '%1' AND Nummer LIKE '%2'"_s.arg(QString::fromUtf16(account.name),
                                                                          QString::fromUtf16(account.*chart));
    }
    return u"(SELECT Firma_id FROM KONTO WHERE %1 GROUP BY Firma_id HAVING COUNT(*) >= %2)"_s
        .arg(conditions.join(u" OR "_s))
        .arg(atLeast);
}

void nameCharts(OldDatabase &database)
{
    database.run(u"UPDATE FIRMA SET Kontenplan = CASE KontenplanID WHEN 0 THEN 'DATEV SKR 03' WHEN 1 THEN "
                 "'DATEV SKR 04' WHEN 3 THEN 'SKR07' ELSE '<unbekannt>' END"_s);
}

// What travellers are paid for, as a list for SQL.
QString allowancesOf(const QString &traveller)
{
    return u"'Reisekosten %1 Verpflegungsmehraufwand', 'Reisekosten %1 Übernachtungsaufwand', 'Reisekosten "
           "%1 Kilometergelderstattung'"_s.arg(traveller);
}

// Accounts that employees and entrepreneurs share at first. Later each has one of his own, that of
// entrepreneurs with this tax rate and these numbers.
struct Shared {
    const char16_t *formerly, *name, *steuersatz;
    int skr03, skr04;

    QString shared() const { return QString::fromUtf16(formerly); }
    QString ofEmployees() const { return QString::fromUtf16(name) + u" Arbeitnehmer/in"_s; }
    QString ofEntrepreneurs() const { return QString::fromUtf16(name) + u" Unternehmer/in"_s; }
};
constexpr Shared sharedAccounts[] = {
    {u"Bus/Bahn bis 50 km", u"Bus/Bahn bis 50 km", u"VSt7", 4673, 6673},
    {u"Bus/Bahn über 50 km", u"Bus/Bahn über 50 km", u"VSt19", 4673, 6673},
    {u"Flug", u"Flug", u"VSt19", 4673, 6673},
    {u"Taxi bis 50 km", u"Taxi bis 50 km", u"VSt7", 4673, 6673},
    {u"Taxi über 50 km", u"Taxi über 50 km", u"VSt19", 4673, 6673},
    {u"Hotel", u"Hotel Übernachtung", u"VSt7", 4676, 6676},
    {u"Verpflegung Hotel", u"Hotel Verpflegung", u"VSt19", 4674, 6674},
};

// Each firm that lacks the account gets it. In a chart that is neither SKR 03 nor SKR 04 its number is for
// the firm to enter.
void addAccount(OldDatabase &database, const QString &name, int group, const Shared &like)
{
    database.run(
        u"INSERT INTO KONTO (_version, Firma_id, System, Typ, Gruppe, Status, Bezeichnung, Nummer, "
        "Steuersatz) SELECT 1, _rowid, 1, 0, ?2, 1, ?1, CASE KontenplanID WHEN 0 THEN ?4 WHEN 1 THEN ?5 ELSE "
        "0 END, IFNULL((SELECT Name FROM STEUERSATZ WHERE Firma_id = FIRMA._rowid AND Name = ?3), '-') FROM "
        "FIRMA WHERE NOT EXISTS (SELECT 1 FROM KONTO WHERE Firma_id = FIRMA._rowid AND Bezeichnung = ?1) "
        "ORDER BY Name"_s,
        {name, group, QString::fromUtf16(like.steuersatz), like.skr03, like.skr04});
}

// Sets the numbers of an account in the two standard charts; 0 leaves them.
void numberAccount(OldDatabase &database, const QString &name, int skr03, int skr04,
                   const QString &condition = u"1"_s)
{
    for (const auto &[chart, number] : {std::pair{0, skr03}, {1, skr04}}) {
        if (number != 0)
            database.run(u"UPDATE KONTO SET Nummer = ? WHERE Bezeichnung = ? AND %1 AND Firma_id IN (SELECT "
                         "_rowid FROM FIRMA WHERE IFNULL(KontenplanID, 0) = ?)"_s.arg(condition),
                         {number, name, chart});
    }
}

// One that isn't recognised has the number 2, so that no later step numbers its accounts.
void recogniseCharts(OldDatabase &database)
{
    constexpr Typical accounts[] = {
        {u"Verrechnungskonto Lohn u. Gehalt", u"3790", u"1755"},
        {u"Verrechnungskonto Reisekosten", u"1370", u"1590"},
        {u"Reisekosten%", u"66%", u"46%"},
        {u"Bargeld/Privateinlage", u"2180", u"1890"},
        {u"Visa", u"18%", u"12%"},
        {u"Arbeitsessen", u"6130", u"4140"},
        {u"Bewirtungskosten", u"6640", u"4650"},
        {u"Bus/Bahn bis 50 km Arbeitnehmer/in", u"6651", u"4661"},
        {u"Bus/Bahn über 50 km Arbeitnehmer/in", u"6652", u"4662"},
        {u"Flug Arbeitnehmer/in", u"6652", u"4662"},
        {u"Hotel Übernachtung Arbeitnehmer/in", u"66%", u"46%"},
        {u"Tanken", u"65%", u"45%"},
    };
    database.run(
        u"UPDATE FIRMA SET KontenplanID = CASE (_rowid IN %1) - (_rowid IN %2) WHEN 1 THEN 0 WHEN -1 THEN 1 "
        "ELSE 2 END WHERE IFNULL(KontenplanID, 0) <> 3"_s.arg(firmsLike(accounts, &Typical::skr03, 7),
                                                              firmsLike(accounts, &Typical::skr04, 7)));
    nameCharts(database);
}

} // namespace

// A single firm has the chart that its user chose for the list of accounts.
void mConvertDatabase::UpdateFirmen(OldDatabase &database)
{
    constexpr Typical accounts[] = {{u"Verrechnungskonto Lohn u. Gehalt", u"3790"},
                                    {u"Durchlaufende Posten", u"1370"},
                                    {u"Sonstige Zahlungsarten", u"18%"},
                                    {u"Sonstige Belege", u"67%"}};
    database.run(u"UPDATE FIRMA SET KontenplanID = CASE (SELECT COUNT(*) FROM FIRMA) WHEN 1 THEN "
                 "IFNULL((SELECT CAST(Value AS INTEGER) FROM PREF WHERE Kind = 'pList_wKontenVerwaltung' AND "
                 "Name = 'KontenPlan' ORDER BY User_ID LIMIT 1), 0) ELSE _rowid IN %1 END"_s.arg(
                     firmsLike(accounts, &Typical::skr04, 3)));
    nameCharts(database);
}

void mConvertDatabase::UpdateKonten_1to2(OldDatabase &database)
{
    renameAccount(database, u"Durchlaufende Posten"_s, u"Verrechnungskonto Reisekosten"_s);
    database.run(u"UPDATE KONTO SET Bemerkung = 'Verrechnungskonto für Übergabe an die Buchhaltung' WHERE "
                 "Bezeichnung = 'Verrechnungskonto Reisekosten' AND Bemerkung IN ('Verrechnungskonto für "
                 "Zephon Office', '')"_s);
    database.run(
        u"INSERT INTO KONTO (_version, Firma_id, System, Typ, Bezeichnung, Nummer) SELECT 1, _rowid, 1, 3, "
        "'Vorschuss', CASE KontenplanID WHEN 0 THEN 1530 WHEN 1 THEN 1340 ELSE 0 END FROM FIRMA WHERE NOT "
        "EXISTS (SELECT 1 FROM KONTO WHERE Firma_id = FIRMA._rowid AND Bezeichnung = 'Vorschuss') ORDER BY "
        "Name"_s);
}

void mConvertDatabase::UpdateKontenplan_6to7(OldDatabase &database)
{
    for (const Shared &account : sharedAccounts)
        renameAccount(database, account.shared(), account.ofEmployees());
    renameAccount(database, u"Telefax/Fernschreiber"_s, u"Internet/Telefax"_s);
    renameAccount(database, u"Sachbezüge 19% Ust"_s, u"Verrechnungskonto Sachbezüge"_s);
    recogniseCharts(database);
    for (const Shared &account : sharedAccounts) {
        addAccount(database, account.ofEntrepreneurs(), 2, account);
        database.run(u"UPDATE KONTO SET Gruppe = 1 WHERE Bezeichnung = ?"_s, {account.ofEmployees()});
        database.run(
            u"UPDATE BELEG SET Text = ? WHERE Text = ? AND (Firma_id, Reise_id) IN (SELECT Firma_id, "
            "Reise_id FROM REISE WHERE PersStatus = 1)"_s,
            {account.ofEntrepreneurs(), account.ofEmployees()});
    }
    addAccount(database, u"Mautgebühren"_s, 0, {.steuersatz = u"VSt19", .skr03 = 4560, .skr04 = 6578});
    numberAccount(database, u"Hotel Übernachtung Arbeitnehmer/in"_s, 4666, 6660);
    numberAccount(database, u"Hotel Verpflegung Arbeitnehmer/in"_s, 4664, 6664);
    for (const auto &[group, traveller] : {std::pair{1, u"Arbeitn."_s}, {2, u"Untern."_s}})
        database.run(u"UPDATE KONTO SET Gruppe = ? WHERE Bezeichnung IN (%1)"_s.arg(allowancesOf(traveller)),
                     {group});
}

// Names with "abzugsfähig" have always been written with an "a" and a diaeresis of its own.
void mConvertDatabase::UpdateKontenplan_8to9(OldDatabase &database)
{
    const QString system = u"System = 1"_s;
    const QString cars = u" WHERE System = 1 AND Bezeichnung IN ('Tanken', 'Öl/Reparatur', 'Parken')"_s;
    if (edition() == Edition::Zephon) {
        numberAccount(database, u"Verrechnungskonto Lohn u. Gehalt"_s, 1360, 1460, system);
        renameAccount(database, u"Verrechnungskonto Lohn u. Gehalt"_s, u"Auszahlung Reisekosten"_s, system);
        numberAccount(database, u"Verrechnungskonto Sachbezüge"_s, 8590, 4940, system);
        numberAccount(database, u"Vorschuss"_s, 1360, 1460, system);
        numberAccount(database, u"Mautgebühren"_s, 4560, 6580, system);
        numberAccount(database, u"Parken"_s, 0, 6530, system);
        numberAccount(database, u"Reisekosten Untern. Kilometergelderstattung"_s, 4670, 0, system);
        database.run(u"UPDATE KONTO SET Steuersatz = 'VSt19'"_s + cars +
                     u" AND Firma_id IN (SELECT Firma_id FROM STEUERSATZ WHERE Name = 'VSt19')"_s);
        for (const auto &[name, remark] :
             {std::pair{u"Geschenke bis 35 EUR"_s, u"Geschenke abzugsfa\u0308hig ohne § 37b EStG"_s},
              {u"Geschenke über 35 EUR"_s, u"Geschenke nicht abzugsfa\u0308hig ohne § 37b EStG"_s},
              {u"Parken"_s, u"Laufende Kfz - Betriebskosten"_s},
              {u"Öl/Reparatur"_s, u"Kfz - Reparaturen"_s}})
            database.run(u"UPDATE KONTO SET Bemerkung = ? WHERE Bezeichnung = ? AND System = 1"_s,
                         {remark, name});
        renameAccount(database, u"Geschenke bis 35 EUR"_s, u"Geschenke abzugsfa\u0308hig"_s, system);
        renameAccount(database, u"Geschenke über 35 EUR"_s, u"Geschenke nicht abzugsfa\u0308hig"_s, system);
    } else {
        database.run(u"UPDATE KONTO SET Steuersatz = '-' WHERE Typ = 0 AND Steuersatz = ''"_s);
    }
    database.run(u"UPDATE KONTO SET Gruppe = 6 WHERE Gruppe = 0 AND (Typ = 0 OR Typ = 2 AND System = 1)"_s);
    database.run(u"UPDATE KONTO SET Gruppe = 3"_s + cars);
    database.run(u"UPDATE KONTO SET Gruppe = 4 + (Bezeichnung IN ('Bargeld/Privateinlage', 'KK "
                 "Bargeld/Privateinlage')) WHERE Typ = 1 AND System = 1"_s);
}

void mConvertDatabase::UpdateHotelkonten_11to12(OldDatabase &database)
{
    for (const QString &traveller : {u" Unternehmer/in"_s, u" Arbeitnehmer/in"_s}) {
        renameAccount(database, u"Hotel"_s + traveller, u"Hotel Übernachtung"_s + traveller, u"System = 1"_s);
        renameAccount(database, u"Verpflegung Hotel"_s + traveller, u"Hotel Verpflegung"_s + traveller,
                      u"System = 1"_s);
    }
}

// Receipts of hotels that still name no kind of traveller.
void mConvertDatabase::UpdateBelege_23to24(OldDatabase &database)
{
    for (const auto &[status, traveller] : {std::pair{0, u" Arbeitnehmer/in"_s}, {1, u" Unternehmer/in"_s}}) {
        for (const auto &[name, newName] : {std::pair{u"Hotel"_s, u"Hotel Übernachtung"_s},
                                            {u"Verpflegung Hotel"_s, u"Hotel Verpflegung"_s},
                                            {u"Hotel Verpflegung"_s, u"Hotel Verpflegung"_s}}) {
            database.run(
                u"UPDATE BELEG SET Text = ?2 WHERE Text = ?1 AND Source = 12 AND (Firma_id, Source_id) IN "
                "(SELECT Firma_id, Reise_id FROM REISE WHERE IFNULL(PersStatus, 0) = ?3) AND Firma_id IN "
                "(SELECT Firma_id FROM KONTO WHERE Bezeichnung = ?2)"_s,
                {name, newName + traveller, status});
        }
    }
}

// Austrian firms have accounts of their own. Of the German ones they keep those that receipts or bookings
// name.
void mConvertDatabase::UpdateKonten_23to24(OldDatabase &database)
{
    QStringList names{u"Verrechnungskonto Sachbezüge"_s,
                      u"Bürobedarf"_s,
                      u"Geschenke abzugsfa\u0308hig"_s,
                      u"Geschenke nicht abzugsfa\u0308hig"_s,
                      u"Internet/Telefax"_s,
                      u"Porto"_s,
                      u"Telefon"_s,
                      u"Mautgebühren"_s,
                      u"Parken"_s,
                      u"BahnCard"_s};
    for (const Shared &account : sharedAccounts)
        names << account.ofEmployees() << account.ofEntrepreneurs();
    const QString german =
        u" WHERE Firma_id IN (SELECT _rowid FROM FIRMA WHERE FALand = 'Österreich') AND Bezeichnung IN "
        "('%1', %2, %3)"_s.arg(names.join(u"', '"_s), allowancesOf(u"Arbeitn."_s),
                               allowancesOf(u"Untern."_s));
    database.run(u"DELETE FROM KONTO%1 AND (Firma_id, Typ = 1, Bezeichnung) NOT IN (SELECT Firma_id, 0, Text "
                 "FROM BELEG WHERE Text <> '' UNION SELECT Firma_id, 1, Zahlungsart FROM BELEG WHERE "
                 "Zahlungsart <> '') AND _rowid NOT IN (SELECT Konto_id FROM BUCHUNGSLISTE WHERE Konto_id <> "
                 "0)"_s.arg(german));
    database.run(u"UPDATE KONTO SET System = 0"_s + german);
}
