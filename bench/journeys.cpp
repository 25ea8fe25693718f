// A logbook of 200,000 journeys: numbering, checking and saving one are to cost the same as with 100, a few
// milliseconds at most. An import is to take less than twice the plain insert of its rows, less than three
// times when it reads them from a text file, and a correction that shifts 10,000 later readings less than a
// second.
#include "business/exchange/textimport.h"
#include "business/journeys/eingaben.h"
#include "business/journeys/fahrtprotokoll.h"
#include "business/journeys/kmstand.h"
#include "business/vehicles/fahrzeug.h"
#include "core/datetime.h"
#include "core/files.h"
#include "core/progress.h"
#include "core/session.h"
#include "database/opendatabase.h"

#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace {

// Times journeys being saved, corrected, imported and listed in a temporary local database that
// logbookOf() fills by SQL and puts into the session. Each benchmark builds its logbook outside
// the measured time, then works on vehicle 1, whose odometer chain following() extends by one
// journey at a time. imported() strings 50,000 such journeys together, and import(), importText()
// and plainInsert() each write them into a fresh logbook of 3,000, so that the three times can be
// compared. Failures go through require(), which marks the run as failed.
const QDate firstDay(2000, 1, 1);

// Two thirds of the journeys belong to the vehicle 1, and the others to 19 more.
iQueryContext logbookOf(int journeys)
{
    // Static, so that the directory outlives the call. The next call's emplace() deletes it
    // together with its database file, so only one logbook exists at a time and an earlier one
    // must no longer be used.
    static std::optional<QTemporaryDir> folder;
    folder.emplace();
    ErrorList errors;
    Session::current().business = mOpenDatabase::Create_Database_Local(folder->filePath(u"t.sdb"_s), errors);
    const iQueryContext context(1, 1);
    Database &database = context.GetDB();
    Transaction transaction(database, errors);
    database.execute(u"INSERT INTO BENUTZER (_rowid) VALUES (1)"_s);
    database.execute(u"INSERT INTO FIRMA (_rowid, WJBegin, Waehrung) VALUES (1, '2000-01-01', 'CHF')"_s);
    database.execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id, Name) VALUES (1, '7', 'Rot')"_s);
    // Yields i = 0 to n - 1 for the bound count n. The first row comes without a condition, so a
    // count of 0 would still give one row.
    const QString numbers =
        u"WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < ? - 1) "_s;
    // Vehicle i + 1 gets the plate 'ZH ' || i, so vehicle 1 is 'ZH 0'. The text import relies on
    // this pair.
    database.execute(
        numbers + u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen, AnfangKmStand) SELECT 1, "
                  "i + 1, 'ZH ' || i, 1 FROM n"_s,
        {20});
    // One journey starts each hour and lasts 50 minutes, so 200,000 of them reach from 2000 into
    // October 2022. Where i % 3 is 0, the vehicle is 2 + (i / 3) % 19, which runs from 2 to 20: i
    // = 54 gives 20, and i = 57 gives 2 again. The readings run from 10 * i + 1 to 10 * i + 11.
    database.execute(
        numbers +
            u"INSERT INTO FAHRT (_timestamp, _version, Firma_id, Fahrt_id, Status, Gedruckt, Fahrzeug_id, "
            u"Kennzeichen, "
            "PersNr_id, PersName, Art, DatumVon, DatumBis, KmStandAbfahrt, KmStandAnkunft, FahrstrStartOrt, "
            "FahrstrZielOrt, GrundDerFahrt) SELECT '2024-01-01 00:00:00', 1, 1, i + 1, 0, 0, "
            "CASE WHEN i % 3 THEN 1 ELSE 2 + i / 3 % 19 END, 'ZH 1', '7', 'Rot', 2, "
            "datetime('2000-01-01', (i * 60) || ' minutes'), datetime('2000-01-01', (i * 60 + 50) || ' "
            "minutes'), "
            "10 * i + 1, 10 * i + 11, 'Ort ' || i % 700, 'Ziel ' || i % 900, 'Kunde ' || i % 5000 FROM n"_s,
        {journeys});
    // The chain of the first vehicle has no gaps.
    database.execute(u"UPDATE FAHRT SET KmStandAnkunft = KmStandAnkunft + 10 WHERE _rowid % 3 = 0"_s);
    // Everything above is one transaction, so the rows are written to disk once and not statement
    // by statement.
    transaction.commit();
    return context;
}

// Builds an unsaved journey that starts at the time and reading where the last one ended, and
// takes one minute and 10 km. Vehicle, driver, route and reason are copied, so the chain of
// readings stays without gaps. No fahrt_id is set here; a caller that does not go through Save()
// has to give one itself.
cFahrt following(const cFahrt &last)
{
    cFahrt journey(last.context());
    journey.firma_id = 1;
    journey.fahrzeug = last.fahrzeug;
    journey.fahrer = last.fahrer;
    journey.fahrerName = last.fahrerName;
    journey.art = cFahrt::Dienstlich;
    journey.datumvon = last.datumbis;
    journey.datumbis = last.datumbis.addSecs(60);
    journey.kmstandabfahrt = last.kmstandankunft;
    journey.kmstandankunft = last.kmstandankunft + 10;
    journey.strecke = last.strecke;
    journey.grundderfahrt = last.grundderfahrt;
    return journey;
}

// SkipWithError() marks the run as failed but does not leave the caller's loop, so the code after
// a failed require() still runs.
void require(benchmark::State &state, bool done, const ErrorList &errors)
{
    if (!done)
        state.SkipWithError(cErrorLog::LogToString(errors).toUtf8().constData());
}

void saveNew(benchmark::State &state)
{
    const iQueryContext context = logbookOf(int(state.range(0)));
    ErrorList errors;
    // The chain starts from the last journey of vehicle 1. With 100 journeys that is i = 98, which
    // arrives at 1001.
    cFahrt last = *cFahrt::GetLetzteFahrt(context, errors, 1);
    for (auto _ : state) {
        // Each round continues from the journey saved in the round before, so the logbook grows by
        // one journey per round and the readings keep rising.
        last = following(last);
        require(state, last.Save(errors), errors);
    }
}

void saveCorrection(benchmark::State &state)
{
    const iQueryContext context = logbookOf(int(state.range(0)));
    ErrorList errors;
    // Picks a row of vehicle 1 near the middle. 200,000 gives 100000 / 3 * 3 + 2 = 100001, which
    // is i = 100000 with i % 3 = 1; 100 gives row 50, which is i = 49. Without the rounding to a
    // multiple of 3 the row could belong to another vehicle.
    const RowId middle = state.range(0) / 2 / 3 * 3 + 2;
    for (auto _ : state) {
        cFahrt journey(context);
        journey.Load(middle, errors);
        // The text grows by one character per round, so each Save() has a real change to write.
        journey.grundderfahrt += u'!';
        require(state, journey.Save(errors), errors);
    }
}

void shiftReadings(benchmark::State &state)
{
    const iQueryContext context = logbookOf(200000);
    ErrorList errors;
    // A pair of journeys of vehicle 1 covers 30 km, thus 15 km each and 150,000 km for 10,000. The
    // last arrival is 2000001, which puts the limit at 1850001.
    const auto before =
        cFahrt::GetLetzteFahrt(context, errors, 1)->kmstandankunft - 150000; // 10,000 journeys
    // lower_bound() needs the list in the order of the departure readings, so the order given here
    // must stay the same as the member it compares.
    const auto journey =
        list<cFahrt>(context, errors, {.where = u"Fahrzeug_id = 1"_s, .order = u"KmStandAbfahrt"_s});
    const auto place = std::ranges::lower_bound(journey, before, {}, &cFahrt::kmstandabfahrt);
    // Counted here because the list is not read again after a change. The first arrival is
    // 1850021, so the rounds ask for 1850022, 1850023 and so on, and each has to move the later
    // readings once more.
    int reading = place->kmstandankunft;
    for (auto _ : state)
        require(state, ChangeKmStand(context, place->GetRowID(), ++reading, Folgefahrten::Alle, errors),
                errors);
}

// Returns journeys that are not saved yet. After 3,000 journeys the last arrival is 30011, so the
// first one here runs from 30011 to 30021 and the last one ends at 530011.
std::vector<cFahrt> imported(const iQueryContext &context)
{
    ErrorList errors;
    std::vector<cFahrt> journeys{following(*cFahrt::GetLetzteFahrt(context, errors, 1))};
    while (journeys.size() < 50000)
        journeys.push_back(following(journeys.back()));
    return journeys;
}

void import(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        // A new logbook for each round, since the rows of the round before would otherwise already
        // be there.
        const iQueryContext context = logbookOf(3000);
        ErrorList errors;
        std::vector<cFahrt> journeys = imported(context);
        state.ResumeTiming();
        // One transaction spans all rows, as in plainInsert(), so both pay for a single commit.
        Transaction transaction(context.GetDB(), errors);
        for (cFahrt &journey : journeys)
            require(state, journey.Save(errors), errors);
        transaction.commit();
    }
}

// The same ones from a text file, which names the vehicle and the driver.
void importText(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        const iQueryContext context = logbookOf(3000);
        ErrorList errors;
        cImport definition(context);
        definition.bereich = u"Fahrten"_s;
        // Pairs of a field and its column, counted from 0. The order must match the list that is
        // joined into each line below.
        definition.zuordnung = u"Kennzeichen\\0\\FahrerName\\1\\DatumVon\\2\\DatumBis\\3\\KmStandAbfahrt\\4\\"
                               "KmStandAnkunft\\5\\FahrstrStartOrt\\6\\FahrstrZielOrt\\7\\GrundDerFahrt\\8"_s;
        const QTemporaryDir folder;
        QByteArray lines;
        // Writes one line per journey without a heading, separated by tabs. 'ZH 0' is the plate of
        // vehicle 1 and 'Rot' the name of the only driver, so both can be found in the database.
        // This happens while the clock stands; reading the file is measured.
        for (const cFahrt &journey : imported(context))
            lines +=
                (QStringList{u"ZH 0"_s, u"Rot"_s, mDateTime::GetSQLDateTime(journey.datumvon),
                             mDateTime::GetSQLDateTime(journey.datumbis),
                             QString::number(journey.kmstandabfahrt), QString::number(journey.kmstandankunft),
                             journey.strecke.start.ort, journey.strecke.ziel.ort, journey.grundderfahrt}
                     .join(u'\t') +
                 u'\n')
                    .toUtf8();
        mFileSystem::WriteFile(folder.filePath(u"t.txt"_s), lines, errors);
        state.ResumeTiming();
        TextImport text(context, definition);
        require(state, text.load(folder.filePath(u"t.txt"_s), errors), errors);
        Progress progress;
        const ImportResult result = text.run(progress);
        // Rows that were left out would make the import look faster, so the count must be exactly
        // that of imported().
        require(state, result.imported == 50000, result.notes);
    }
}

void plainInsert(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        const iQueryContext context = logbookOf(3000);
        ErrorList errors;
        std::vector<cFahrt> journeys = imported(context);
        // The field table of the first journey serves for all, as they are of one type and
        // context.
        const FieldTable &table = journeys.front().fields();
        state.ResumeTiming();
        Transaction transaction(context.GetDB(), errors);
        Statement insert = context.GetDB().prepare(table.insert());
        for (size_t i = 0; i < journeys.size(); ++i) {
            // Nothing numbers the rows here, so they get numbers from 10000 on, clear of the 3,000
            // that exist.
            journeys[i].fahrt_id = RowId(10000 + i);
            // Parameters 1 and 2 are the time stamp and the version. The fields follow from 3 on
            // in the order of table.fields, which must be the order insert() names them in.
            insert.bind(1, mDateTime::GetCurrentDateTime());
            insert.bind(2, 1);
            int parameter = 3;
            for (const Field &field : table.fields)
                field.bind(journeys[i], insert, parameter++);
            require(state, insert.run(), errors);
        }
        transaction.commit();
    }
}

void listYear(benchmark::State &state)
{
    const iQueryContext context = logbookOf(200000);
    ErrorList errors;
    // With one journey an hour, a year has 8,760 and vehicle 1 about 5,840 of them.
    for (auto _ : state)
        benchmark::DoNotOptimize(cFahrt::GetList(context, errors,
                                                 {{u"fahrzeuge"_s, QVariant::fromValue(QList<RowId>{1})},
                                                  {u"p1Von"_s, QDate(2010, 1, 1)},
                                                  {u"p1Bis"_s, QDate(2010, 12, 31)}})
                                     .size());
}

// What the editor offers to complete what is typed.
void knownEntries(benchmark::State &state)
{
    const iQueryContext context = logbookOf(200000);
    ErrorList errors;
    const Eingaben &entered = eingabenInFahrten;
    // One round asks for all suggestions together: the reasons, six address columns and the stops
    // between. The logbook holds 5,000 different reasons, 700 places of departure and 900
    // destinations.
    for (auto _ : state) {
        benchmark::DoNotOptimize(entered.GetGruende(context, errors));
        for (const QString &column :
             {u"StartPlz"_s, u"StartOrt"_s, u"StartStrasse"_s, u"ZielPlz"_s, u"ZielOrt"_s, u"ZielStrasse"_s})
            benchmark::DoNotOptimize(entered.GetAdressen(context, errors, column));
        benchmark::DoNotOptimize(entered.GetZwischenziele(context, errors, 1));
    }
}

} // namespace

// The two sizes are there to be compared: the times should hardly differ.
BENCHMARK(saveNew)->Arg(100)->Arg(200000)->Unit(benchmark::kMicrosecond);
BENCHMARK(saveCorrection)->Arg(100)->Arg(200000)->Unit(benchmark::kMicrosecond);
BENCHMARK(shiftReadings)->Unit(benchmark::kMillisecond);
BENCHMARK(import)->Unit(benchmark::kMillisecond);
BENCHMARK(importText)->Unit(benchmark::kMillisecond);
BENCHMARK(plainInsert)->Unit(benchmark::kMillisecond);
BENCHMARK(listYear)->Unit(benchmark::kMillisecond);
BENCHMARK(knownEntries)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
