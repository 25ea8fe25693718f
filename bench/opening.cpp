// Opening a database takes no longer the more it holds.
#include "database/opendatabase.h"
#include "database/transaction.h"

#include <QFile>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

// Times opening a local database file with one row and with a million. databaseWith() creates the
// file for a row count on the first request and returns its path afterwards, because the library
// may call a benchmark several times; openDatabase() then opens it once per round.
static QString databaseWith(int rows)
{
    static const QTemporaryDir folder;
    const QString path = folder.filePath(QString::number(rows));
    if (QFile::exists(path))
        return path;
    ErrorList errors;
    const auto database = mOpenDatabase::Create_Database_Local(path, errors);
    Transaction transaction(*database, errors);
    // Counts from 1 up to the bound number of rows, spread over the vehicles 0 to 19.
    database->execute(
        u"INSERT INTO FAHRT (_version, Firma_id, Fahrzeug_id, Notizen) WITH RECURSIVE n(i) AS "
        "(SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?) SELECT 1, 1, i % 20, 'Besuch beim "
        "Kunden' FROM n"_s,
        {rows});
    // Without its rows the file would give a meaningless time, so the program stops.
    if (!transaction.commit())
        qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    return path;
}

static void openDatabase(benchmark::State &state)
{
    const QString path = databaseWith(int(state.range(0)));
    ErrorList errors;
    for (auto _ : state)
        benchmark::DoNotOptimize(mOpenDatabase::Open_Database_Local(path, errors));
}

BENCHMARK(openDatabase)->Arg(1)->Arg(1000000)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
