// Firms in memory, or in a new file.
#pragma once

#include "core/session.h"
#include "database/context.h"
#include "database/schema.h"
#include "database/transaction.h"

// Creates the firms that benchmarks work on. swissFirm() opens a new database, makes it the
// session's business and creates the tables with one firm. insertRows() fills a table with
// numbered rows by a single statement, and firmWith() uses both for a firm with years of data. A
// failure in filling or committing ends the program. As the session holds one business, a further
// call replaces the one before.
inline iQueryContext swissFirm(const QString &path = u":memory:"_s)
{
    ErrorList errors;
    Session::current().business = Database::open(path, {}, Database::Create, errors);
    // Made after the database is in the session, as it is given none itself. The first 1 is the
    // row id of the firm inserted below, which insertRows() writes too.
    const iQueryContext context(1, 1);
    Transaction transaction(context.GetDB(), errors);
    mOpenDatabase::CreateTablesSQLite(context.GetDB(), errors);
    context.GetDB().execute(
        u"INSERT INTO FIRMA (_rowid, _version, FALand, Waehrung) VALUES (1, 1, 'Schweiz', 'CHF')"_s);
    if (!transaction.commit())
        qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    return context;
}

// So many rows; their values may differ by the number "i".
inline void insertRows(const iQueryContext &context, const QString &table, const QString &columns,
                       const QString &values, int count)
{
    // The count is filled in last, at the lowest marker left. A modulo in the values therefore
    // needs its space: "i % 2" stays, while "i %2" would be taken for a marker. The numbers start
    // with 1 unconditionally, so even a count of 0 gives one row.
    if (!context.GetDB().execute(
            u"INSERT INTO %1 (_timestamp, _version, Firma_id, %2) WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL "
            "SELECT i + 1 FROM n WHERE i < %4) SELECT '2024-01-01 08:00:00', 1, 1, %3 FROM n"_s
                .arg(table, columns, values)
                .arg(count)))
        qFatal("%s", qPrintable(context.GetDB().errorMessage()));
}

// With years of data: so many journeys of 20 vehicles, so many receipts, and a hundredth of cost centres.
inline iQueryContext firmWith(int rows, const QString &path = u":memory:"_s)
{
    ErrorList errors;
    const iQueryContext context = swissFirm(path);
    Transaction transaction(context.GetDB(), errors);
    // Below 100 rows the division gives 0, which still makes one cost centre.
    insertRows(context, u"KOSTENSTELLE"_s, u"Name"_s, u"'Stelle ' || i"_s, rows / 100);
    insertRows(context, u"FAHRER"_s, u"PersNr_id, Matchcode"_s, u"i, 'Meier ' || i"_s, 30);
    // Every 20 rows go once through the vehicles. Row 40 is journey 3 of vehicle 1, from 1 to 2
    // o'clock on the first day and from km 120 to 170.
    insertRows(
        context, u"FAHRT"_s,
        u"Fahrt_id, Status, Gedruckt, Fahrzeug_id, Kennzeichen, PersNr_id, PersName, Art, Kostenstelle, "
        "DatumVon, DatumBis, KmStandAbfahrt, KmStandAnkunft, FahrstrStartPlz, FahrstrStartOrt, "
        "FahrstrStartStrasse, FahrstrZielPlz, FahrstrZielOrt, FahrstrZielStrasse, GrundDerFahrt, Notizen"_s,
        u"i / 20 + 1, 0, i % 3, i % 20 + 1, 'ZH 1001', i % 30 + 1, 'Meier, Hans', i % 3 + 1, 'Stelle 7', "
        "datetime('2004-01-01', (i / 28) || ' hours'), datetime('2004-01-01', (i / 28 + 1) || ' hours'), "
        "i * 3, i * 3 + 50, '8000', 'Zürich', 'Bahnhofstrasse 12', '3000', 'Bern', 'Bundesplatz 3', "
        "'Besuch beim Kunden ' || (i * 7919 % 5000), 'Was dazu zu sagen war'"_s,
        rows);
    // The factor scatters the dates over 7,300 days, so the order of rows isn't that of dates.
    insertRows(
        context, u"BELEG"_s,
        u"Source, Source_id, Reise_id, Datum, BelegNr, Text, Zahlungsart, Steuersatz, Betrag, SummeSW, "
        "Kostenstelle, Notizen"_s,
        u"11, i % 20000 + 1, 0, date('2004-01-01', (i * 7919 % 7300) || ' days'), 'RE' || i, 'Spesen', "
        "'Bar', 'N77', i, i, 'Stelle ' || (i % 50 + 1), 'Was dazu zu sagen war'"_s,
        rows);
    if (!transaction.commit())
        qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    return context;
}
