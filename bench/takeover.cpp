// A firm takes over 5,000 accounts and 400 countries with flat rates of 20 years; limit: 3 s. What a source
// has is counted in 100 ms.
#include "business/exchange/takeover.h"
#include "firm.h"

#include <benchmark/benchmark.h>

namespace {

// From the firm 2 of the same database.
const iQueryContext &source()
{
    static const iQueryContext context = [] {
        const iQueryContext firm = swissFirm();
        QStringList rates; // seconds since 1904, as they are stored
        for (int year = 2006; year < 2026; ++year)
            rates << QString::number(QDate(1904, 1, 1).daysTo({year, 1, 1}) * 86400) << QString::number(year);
        insertRows(firm, u"KONTO"_s, u"Bezeichnung, Nummer, Typ, Gruppe, SteuerSatz"_s,
                   u"'Konto ' || i, 1000 + i, i % 2, 3, '-'"_s, 5000);
        insertRows(firm, u"LAND"_s, u"Name, Land_id, Status"_s, u"'Land ' || i, i, 1"_s, 400);
        insertRows(firm, u"PAUSCHALE"_s, u"Name, Art, Typ, ILand_id, ALand_id, ALandName, Satz"_s,
                   u"'P' || i, 4, i % 3, 1, 1 + i / 3, 'Land ' || (1 + i / 3), '%1'"_s.arg(rates.join(u'\\')),
                   1199);
        Database &database = firm.GetDB();
        for (const QString &table : {u"KONTO"_s, u"LAND"_s, u"PAUSCHALE"_s})
            database.execute(u"UPDATE %1 SET Firma_id = 2"_s.arg(table));
        database.execute(u"INSERT INTO FIRMA (_rowid, _version, Name, FALand, Waehrung) VALUES "
                         "(2, 1, 'Alt', 'Schweiz', 'CHF')"_s);
        return firm.withFirma(2);
    }();
    return context;
}

void takingOver(benchmark::State &state)
{
    static RowId firm = 10;
    const Existing existing = state.range(0) ? Existing::Replace : Existing::Keep;
    for (auto _ : state) {
        state.PauseTiming();
        if (!state.range(0)) {
            source().GetDB().execute(u"INSERT INTO FIRMA (_rowid, _version, Name, FALand, Waehrung) VALUES "
                                     "(?1, 1, 'Neu ' || ?1, 'Schweiz', 'CHF')"_s,
                                     {++firm});
        }
        state.ResumeTiming();
        ErrorList errors;
        QStringList protocol;
        if (!takeOver(source(), source().withFirma(firm),
                      {{Stammdaten::Konten, existing},
                       {Stammdaten::Laender, existing},
                       {Stammdaten::Pauschalen, existing}},
                      errors, protocol))
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    }
}

void counting(benchmark::State &state)
{
    for (auto _ : state)
        for (int area = 0; area <= int(Stammdaten::Bilder); ++area)
            benchmark::DoNotOptimize(countRecords(source(), source().withFirma(1), Stammdaten(area)));
}

} // namespace

BENCHMARK(takingOver)->ArgName("renewing")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(counting)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
