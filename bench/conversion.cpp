// Years of data in a database of version 1 are converted within 30 s, with the backup. Meanwhile the progress
// moves at least every second: "pause" is the longest time without.
#include "../tests/business/conversion/version1.h"
#include "business/conversion/convert.h"
#include "core/edition.h"
#include "core/progress.h"
#include "core/session.h"
#include "database/opendatabase.h"
#include "database/transaction.h"

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace {

// Times the conversion of a large old database and the longest standstill of its progress.
// oldDatabase() builds the file once, from the old schema and these statements. convert() works on
// a copy of it, opened as the session's business, while a Watched object stands in for the usual
// progress and notes the pauses. The statements run in the order given here; "%1" in them stands
// for a table of numbers that is put in before they run.
constexpr const char *content[] = {
    "INSERT INTO FIRMA (_rowid, _version, Name, FALand, Waehrung) VALUES (1, 1, 'Alt', 'Deutschland', 'EUR')",
    "INSERT INTO KONTO (_version, Firma_id, System, Typ, Bezeichnung) WITH v(t, b) AS (VALUES (0, 'Hotel'), "
    "(0, 'Flug'), (0, 'Porto'), (1, 'Visa')) SELECT 1, 1, 1, t, b FROM v",
    "INSERT INTO LAND (_version, Firma_id, Land_id, Name) VALUES (1, 1, 1, 'Frankreich')",
    "INSERT INTO REISE (_version, Firma_id, Reise_id, ReiseNr, Status, PersStatus, Art, DatumVon, DatumBis, "
    "Zwischenziel, GrundDerReise, UEAbrechnung) %1 SELECT 1, 1, i, 'R' || i, 0, i % 2, 1 + i % 2, "
    "datetime('2004-01-01', (i / 4) || ' days', '8 hours'), datetime('2004-01-03', (i / 4) || ' days', '18 "
    "hours'), '8000\\Ort\\Gasse', 'Besuch beim Kunden', 2 FROM n WHERE i <= 20000",
    "INSERT INTO TAGESPAUSCHALE (_version, Firma_id, Reise_id, Datum, VLand, UELand) %1 SELECT 1, 1, 1 + i / "
    "3, datetime('2004-01-01', ((1 + i / 3) / 4 + i % 3) || ' days'), 'Frankreich', 'Frankreich' FROM n "
    "WHERE i < 60000",
    "INSERT INTO BELEG (_version, Firma_id, Reise_id, Datum, BelegNr, Text, HotelAnkunft, HotelTage, "
    "HotelKuerzung, Zahlungsart, Betrag, SummeSW, Notizen) %1 SELECT 1, 1, 1 + i / 10, "
    "datetime('2004-01-01', (i / 40) || ' days'), i, CASE i % 10 WHEN 0 THEN 'Hotel' WHEN 1 THEN 'Flug' ELSE "
    "'Porto' END, CASE i % 10 WHEN 0 THEN strftime('%d.%m.%Y', '2004-01-01', (i / 40) || ' days') ELSE '' "
    "END, i % 10 = 0, i % 20 = 0, 'Visa', i, i, 'Was dazu zu sagen war' FROM n",
    "INSERT INTO BUCHUNGSLISTE (_version, Firma_id, Reise_id, BuchungID, BuchungExport, Datum, Text, "
    "SummeSW) %1 SELECT 1, 1, 1 + i / 8, 'VPI' || i, 1, datetime('2004-01-01', (i / 32) || ' days'), "
    "'Verpflegungskosten Arbeitnehmer/in', i FROM n WHERE i < 160000",
    "INSERT INTO FAHRT (_version, Firma_id, Fahrt_id, Status, Fahrzeug_id, PersNr_id, Art, DatumVon, "
    "DatumBis, KmStandAbfahrt, KmStandAnkunft, FahrstrStartOrt, FahrstrZielOrt, Zwischenziel, GrundDerFahrt) "
    "%1 SELECT 1, 1, i, 0, i % 20, '7', 2, datetime('2004-01-01', i || ' hours', '17 seconds'), "
    "datetime('2004-01-01', (i + 1) || ' hours'), i * 10, i * 10 + 10, 'Bern', 'Basel', '8000\\Ort\\Gasse', "
    "'Besuch beim Kunden' FROM n WHERE i <= 100000",
};

QString oldDatabase()
{
    // Static, so the folder and the finished file last until the program ends.
    static const QTemporaryDir folder;
    const QString path = folder.filePath(u"1.sdb"_s);
    // The file itself tells that an earlier call has built it.
    if (QFile::exists(path))
        return path;
    ErrorList errors;
    const auto database = Database::open(path, {}, Database::Create, errors);
    Transaction transaction(*database, errors);
    const auto run = [&](const QString &sql) {
        // Ends the program, so that a half-filled database is never measured.
        if (!database->execute(sql))
            qFatal("%s", qPrintable(database->errorMessage()));
    };
    // The schema is one text, cut where a semicolon ends a line; empty pieces are left out.
    for (const QString &sql : QString::fromUtf8(version1).split(u";\n"_s, Qt::SkipEmptyParts))
        run(sql);
    // The numbers run from 1 to 200,000, and integer division groups them. Trip 5 starts on 2
    // January, as 5 / 4 = 1 day after the first. Its flat rates come from the numbers 12 to 14, as
    // 1 + 12 / 3 = 5, and fall on 2, 3 and 4 January.
    for (const char *sql : content)
        run(QString::fromUtf8(sql).replace(
            u"%1"_s, u"WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 200000)"_s));
    transaction.commit();
    return path;
}

// Notes how long it stands still.
class Watched : public Progress {
public:
    // Counts the time from the last movement to the end as well; a standstill there would go
    // unnoticed otherwise.
    ~Watched() override { moved(); }
    // In milliseconds. Static, because the objects are made through the session and are gone when
    // the result is read.
    static inline qint64 longest = 0;

private:
    void started() override { m_clock.start(); }
    void refresh() override
    {
        // A refresh with an unchanged value is no movement and leaves the clock running. With the
        // values 3, 3 and 4 after 100, 400 and 900 ms the longest pause is 800 ms.
        if (std::exchange(m_last, value()) != value())
            moved();
    }
    // restart() returns the time since the last start and begins the next stretch at once.
    void moved() { longest = std::max(longest, m_clock.restart()); }

    QElapsedTimer m_clock;
    qsizetype m_last = 0;
};

void convert(benchmark::State &state)
{
    setEdition(Edition::Zephon);
    Session::current().newProgress = [] { return std::make_unique<Watched>(); };
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"t.sdb"_s);
    for (auto _ : state) {
        state.PauseTiming();
        ErrorList errors;
        // QFile::copy() doesn't overwrite, so the copy of a round before has to go first.
        QFile::remove(path);
        QFile::copy(oldDatabase(), path);
        Session::current().business = mOpenDatabase::Open_Database_Local(path, errors);
        state.ResumeTiming();
        if (!mConvertDatabase::Convert_Travel(errors, folder.filePath(u"Sicherung.sdb"_s)))
            state.SkipWithError(cErrorLog::LogToString(errors).toUtf8().constData());
        // Closed within the round, before a next one would remove the file.
        mOpenDatabase::Close_Business();
    }
    state.counters["pause_ms"] = double(Watched::longest);
}

} // namespace

BENCHMARK(convert)->Iterations(1)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv); // finds what is delivered
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
