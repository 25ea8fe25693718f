// Records in a firm of 10,000 and of 100,000 journeys and receipts, beside the plain C interface doing the
// same work: reading journeys; saving and deleting cost centres with their checks and indices.
#include "business/journeys/fahrt.h"
#include "business/masterdata/kostenstelle.h"
#include "firm.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <sqlite3.h>

namespace {

// A statement as one writes it without any help.
class Plain {
public:
    Plain(const iQueryContext &context, const QByteArray &sql)
    {
        sqlite3_prepare_v2(context.GetDB().handle(), sql, -1, &m_statement, nullptr);
    }
    Plain(const Plain &) = delete;
    ~Plain() { sqlite3_finalize(m_statement); }

    void bind(int parameter, qint64 value) { sqlite3_bind_int64(m_statement, parameter, value); }
    void bind(int parameter, const QString &value)
    {
        const QByteArray utf8 = value.toUtf8();
        sqlite3_bind_text(m_statement, parameter, utf8, int(utf8.size()), SQLITE_TRANSIENT);
    }
    template <typename... Values>
    void run(const Values &...values)
    {
        int parameter = 0;
        (bind(++parameter, values), ...);
        while (next()) {
        }
        sqlite3_reset(m_statement);
    }
    bool next() { return sqlite3_step(m_statement) == SQLITE_ROW; }
    qint64 integer(int column) { return sqlite3_column_int64(m_statement, column); }
    QString text(int column)
    {
        return QString::fromUtf8(reinterpret_cast<const char *>(sqlite3_column_text(m_statement, column)),
                                 sqlite3_column_bytes(m_statement, column));
    }

private:
    sqlite3_stmt *m_statement = nullptr;
};

// The first time is for getting the memory.
template <typename Read>
void measured(benchmark::State &state, Read read)
{
    benchmark::DoNotOptimize(read());
    for (auto _ : state)
        benchmark::DoNotOptimize(read());
}

void listJourneys(benchmark::State &state)
{
    const iQueryContext context = firmWith(int(state.range(0)));
    ErrorList errors;
    measured(state, [&] { return list<cFahrt>(context, errors).size(); });
}

// The columns as texts and numbers in a plain struct each.
void listPlain(benchmark::State &state)
{
    struct Journey {
        std::vector<qint64> numbers;
        std::vector<QString> texts;
    };
    const iQueryContext context = firmWith(int(state.range(0)));
    const FieldTable &table = tableOf<cFahrt>(context);
    const cFahrt blank(context);
    std::vector<bool> isText{false, false, true, false};
    for (const Field &field : table.fields)
        isText.push_back(field.get(blank).typeId() >= QMetaType::QString);
    const auto texts = std::ranges::count(isText, true);
    measured(state, [&] {
        std::vector<Journey> journeys;
        Plain rows(context, table.select(false).toUtf8() + " WHERE Firma_id = 1");
        while (rows.next()) {
            Journey &journey = journeys.emplace_back();
            journey.texts.reserve(texts);
            journey.numbers.reserve(isText.size() - texts);
            for (size_t column = 0; column < isText.size(); ++column)
                isText[column] ? journey.texts.push_back(rows.text(int(column)))
                               : journey.numbers.push_back(rows.integer(int(column)));
        }
        return journeys.size();
    });
}

constexpr int atOnce = 1000;

QString nameOf(int number)
{
    return u"Neue Stelle %1"_s.arg(number);
}

// Each round saves new cost centres and deletes them again; one of the two is measured.
template <typename Save, typename Delete>
void saveAndDelete(benchmark::State &state, bool deleting, const iQueryContext &context, Save save,
                   Delete remove)
{
    const auto inTransaction = [&](const auto &work) {
        ErrorList errors;
        Transaction transaction(context.GetDB(), errors);
        for (int i = 0; i < atOnce; ++i)
            work(i, errors);
        if (!transaction.commit() || !errors.isEmpty())
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    };
    for (auto _ : state) {
        if (deleting)
            state.PauseTiming();
        inTransaction(save);
        deleting ? state.ResumeTiming() : state.PauseTiming();
        inTransaction(remove);
        if (!deleting)
            state.ResumeTiming();
    }
}

template <bool deleting>
void records(benchmark::State &state)
{
    const iQueryContext context = firmWith(int(state.range(0)));
    std::vector<cKostenstelle> costCentres(atOnce, cKostenstelle(context));
    const auto save = [&](int i, ErrorList &errors) {
        cKostenstelle &costCentre = costCentres[i];
        costCentre.firma_id = 1;
        costCentre.name = nameOf(i);
        costCentre.beschreibung = u"Was dazu zu sagen war"_s;
        costCentre.Save(errors);
    };
    saveAndDelete(state, deleting, context, save,
                  [&](int i, ErrorList &errors) { costCentres[i].Delete(errors); });
}

template <bool deleting>
void plain(benchmark::State &state)
{
    const iQueryContext context = firmWith(int(state.range(0)));
    Plain unique(context,
                 "SELECT 1 FROM KOSTENSTELLE WHERE Name = ? AND _rowid <> ? AND Firma_id = ? LIMIT 1");
    Plain insert(context, "INSERT INTO KOSTENSTELLE (_timestamp, _version, Firma_id, Name, Beschreibung, "
                          "Bemerkung) VALUES (?, 1, ?, ?, ?, ?)");
    std::vector<std::unique_ptr<Plain>> uses;
    for (const auto &[table, column] :
         {std::pair("FAHRT", "Kostenstelle"), std::pair("FAHRTVORLAGE", "Kostenstelle"),
          std::pair("REISE", "Kostenstelle"), std::pair("REISEVORLAGE", "Kostenstelle"),
          std::pair("BELEG", "Kostenstelle"), std::pair("BUCHUNGSLISTE", "Kostenstelle1"),
          std::pair("BUCHUNGSLISTE", "Kostenstelle2")})
        uses.push_back(std::make_unique<Plain>(context, QByteArray("SELECT 1 FROM ") + table + " WHERE " +
                                                            column + " = ? AND Firma_id = ? LIMIT 1"));
    Plain remove(context, "DELETE FROM KOSTENSTELLE WHERE _rowid = ?");
    std::vector<qint64> ids(atOnce);
    saveAndDelete(
        state, deleting, context,
        [&](int i, ErrorList &) {
            unique.run(nameOf(i), qint64(0), qint64(1));
            insert.run(u"2024-04-15 10:30:00"_s, qint64(1), nameOf(i), u"Was dazu zu sagen war"_s, QString());
            ids[i] = sqlite3_last_insert_rowid(context.GetDB().handle());
        },
        [&](int i, ErrorList &) {
            for (const auto &use : uses)
                use->run(nameOf(i), qint64(1));
            remove.run(ids[i]);
        });
}

void sizes(benchmark::internal::Benchmark *bench)
{
    bench->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
}

} // namespace

BENCHMARK(listPlain)->Apply(sizes);
BENCHMARK(listJourneys)->Apply(sizes); // at most 1.2 times as long
BENCHMARK(plain<false>)->Name("savePlain")->Apply(sizes);
BENCHMARK(records<false>)->Name("saveRecords")->Apply(sizes); // 2 times
BENCHMARK(plain<true>)->Name("deletePlain")->Apply(sizes);
BENCHMARK(records<true>)->Name("deleteRecords")->Apply(sizes); // 5 times

int main(int argc, char **argv)
{
    // Memory stays with the program: what the system needs to hand it out is not what is compared.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
