#include "business/conversion/migrations.h"
#include "business/conversion/olddatabase.h"

// Days and flat rates name their countries, and follow them to their new names. A firm that has another
// country of that name keeps both.
static void renameCountries(OldDatabase &database, const OldDatabase::Form &newNameOf)
{
    for (const Rows::Row country : database.read(u"SELECT _rowid, Firma_id, Name FROM LAND"_s)) {
        const QString name = country.text(u"Name"_s), newName = newNameOf(name);
        const QVariant firm = country.value(u"Firma_id"_s);
        if (newName == name ||
            !database.read(u"SELECT 1 FROM LAND WHERE Firma_id = ? AND Name = ?"_s, {firm, newName})
                 .isEmpty())
            continue;
        database.run(u"UPDATE LAND SET Name = ? WHERE _rowid = ?"_s, {newName, country.value(u"_rowid"_s)});
        for (const auto &[table, column] : {std::pair{u"TAGESPAUSCHALE"_s, u"VLand"_s},
                                            {u"TAGESPAUSCHALE"_s, u"UELand"_s},
                                            {u"PAUSCHALE"_s, u"ALandName"_s}})
            database.run(u"UPDATE %1 SET %2 = ? WHERE %2 = ? AND Firma_id = ?"_s.arg(table, column),
                         {newName, name, firm});
    }
}

void mConvertDatabase::UpdateLand_12to13(OldDatabase &database)
{
    renameCountries(database, [](const QString &name) {
        QString newName = name;
        for (const QString &decomposed : {u"A\u0308"_s, u"Ä\u0308"_s}) {
            if (name.startsWith(decomposed))
                newName.replace(decomposed, u"Ä"_s);
        }
        return newName == u"São Tomé u. Príncipe" ? u"Sao Tome u. Principe"_s : newName;
    });
    database.run(u"DELETE FROM LAND WHERE Name = ''"_s);
}

// Offered are the countries abroad that trips have led to.
void mConvertDatabase::UpdateLand_13to14(OldDatabase &database)
{
    const QString newYork = u"USA (New York Staat, Los Angeles)"_s, formerly = u"USA (New York Staat,"_s;
    renameCountries(database, [&](const QString &name) {
        return name.contains(formerly, Qt::CaseInsensitive) ? newYork : name;
    });
    for (const QString &column : {u"VLand"_s, u"UELand"_s})
        database.run(u"UPDATE TAGESPAUSCHALE SET %1 = ? WHERE %1 LIKE ?"_s.arg(column),
                     {newYork, u'%' + formerly + u'%'});
    for (const auto &[name, code, continent] : {std::tuple{u"Polen (Warschau, Krakau)"_s, u"PL"_s, 1},
                                                {u"Spanien (Barcelona, Madrid)"_s, u"ES"_s, 1},
                                                {u"Türkei (Izmir, Istanbul)"_s, u"TR"_s, 1},
                                                {u"USA (Boston, Washington)"_s, u"US"_s, 3},
                                                {u"USA (Houston, Miami)"_s, u"US"_s, 3}})
        database.run(
            u"UPDATE LAND SET GueltigAb = '2010-01-01', GueltigBis = '2011-12-31', ISOCode = ?, Gruppe = ? "
            "WHERE Name = ?"_s,
            {code, continent, name});
    database.run(u"UPDATE LAND SET Status = IFNULL((Firma_id, Name) IN (SELECT Firma_id, VLand FROM "
                 "TAGESPAUSCHALE UNION SELECT Firma_id, UELand FROM TAGESPAUSCHALE), 0) AND Name <> "
                 "IFNULL((SELECT FALand FROM "
                 "FIRMA WHERE _rowid = LAND.Firma_id), '')"_s);
}

// A trip abroad led to the country of its first night.
void mConvertDatabase::UpdateReisen_13to14(OldDatabase &database)
{
    database.run(u"UPDATE REISE SET ZielLandID = 0"_s);
    const QString firstNights =
        u"SELECT Firma_id, Reise_id, UELand, MIN(Datum) FROM TAGESPAUSCHALE GROUP BY Firma_id, Reise_id"_s;
    const Rows destinations = database.read(
        u"SELECT Land_id, REISE._rowid FROM REISE JOIN (%1) AS Nacht ON Nacht.Firma_id = REISE.Firma_id AND "
        "Nacht.Reise_id = REISE.Reise_id JOIN LAND ON LAND.Firma_id = REISE.Firma_id AND LAND.Name = UELand "
        "WHERE REISE.Art = 2 AND UELand <> IFNULL((SELECT FALand FROM FIRMA WHERE _rowid = REISE.Firma_id), "
        "'') ORDER BY LAND._rowid DESC"_s.arg(firstNights));
    for (const Rows::Row trip : destinations)
        database.run(u"UPDATE REISE SET ZielLandID = ? WHERE _rowid = ?"_s, {trip.value(0), trip.value(1)});
}

// Austrian firms lose countries that came with the German ones: those without a code that nothing names but
// delivered flat rates, which go with them.
void mConvertDatabase::UpdateLand_23to24(OldDatabase &database)
{
    const QString unused =
        u"FROM LAND WHERE ISOCode IS NULL AND Firma_id IN (SELECT _rowid FROM FIRMA WHERE FALand = "
        "'Österreich') AND (Firma_id, Name) NOT IN (SELECT Firma_id, VLand FROM TAGESPAUSCHALE WHERE VLand "
        "<> '' UNION SELECT Firma_id, UELand FROM TAGESPAUSCHALE WHERE UELand <> '') AND (Firma_id, Land_id) "
        "NOT IN (SELECT Firma_id, ZielLandID FROM REISE WHERE ZielLandID <> 0 UNION SELECT Firma_id, "
        "ReiseZielLandID FROM REISEVORLAGE WHERE ReiseZielLandID <> 0 UNION SELECT Firma_id, ALand_id FROM "
        "PAUSCHALE WHERE ALand_id <> 0 AND Art = 4 AND IFNULL(System, 0) = 0)"_s;
    database.run(u"DELETE FROM PAUSCHALE WHERE Art = 4 AND (Firma_id, ALand_id, ALandName) IN (SELECT "
                 "Firma_id, Land_id, Name %1)"_s.arg(unused));
    database.run(u"DELETE "_s + unused);
}

void mConvertDatabase::UpdateLand_24to25(OldDatabase &database)
{
    renameCountries(database, [](const QString &name) { return name.trimmed(); });
    database.run(u"UPDATE PAUSCHALE SET Beschreibung = TRIM(Beschreibung)"_s);
    database.run(
        u"UPDATE PAUSCHALE SET ALandName = TRIM(ALandName) WHERE (Firma_id, ALandName) NOT IN (SELECT "
        "Firma_id, Name FROM LAND WHERE Name <> '')"_s);
}
