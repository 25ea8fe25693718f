// Records beside the plain C interface doing the same work.
#include "core/datetime.h"
#include "persistence/lookup.h"

#include <benchmark/benchmark.h>
#include <sqlite3.h>

namespace {

constexpr int rowCount = 100000;

struct cRow : cDatabaseTable {
    using cDatabaseTable::cDatabaseTable;
    QString t0, t1, t2, t3, t4, t5, t6, t7, t8, t9;
    int n0 = 0, n1 = 0, n2 = 0, n3 = 0;
    double d0 = 0, d1 = 0, d2 = 0;
    bool b0 = false;
    QDate day;
    QDateTime moment;

    const FieldTable &fields() const override
    {
        static const FieldTable table(
            "T", "t0", {field<&cRow::t0>("t0"),   field<&cRow::t1>("t1"),        field<&cRow::t2>("t2"),
                        field<&cRow::t3>("t3"),   field<&cRow::t4>("t4"),        field<&cRow::t5>("t5"),
                        field<&cRow::t6>("t6"),   field<&cRow::t7>("t7"),        field<&cRow::t8>("t8"),
                        field<&cRow::t9>("t9"),   field<&cRow::n0>("n0"),        field<&cRow::n1>("n1"),
                        field<&cRow::n2>("n2"),   field<&cRow::n3>("n3"),        field<&cRow::d0>("d0"),
                        field<&cRow::d1>("d1"),   field<&cRow::d2>("d2"),        field<&cRow::b0>("b0"),
                        field<&cRow::day>("day"), field<&cRow::moment>("moment")});
        return table;
    }
};

cRow sample(const iQueryContext &context, int i)
{
    cRow row(context);
    row.firma_id = 1;
    row.t0 = QString::number(i);
    row.t1 = row.t2 = row.t3 = u"Bahnhofstrasse 12"_s;
    row.t4 = row.t5 = u"Zürich"_s;
    row.n0 = row.n1 = i;
    row.d0 = i / 100.0;
    row.day = QDate(2024, 1, 1).addDays(i % 1000);
    row.moment = QDateTime(row.day, QTime(8, 30), Qt::UTC);
    return row;
}

iQueryContext newDatabase()
{
    ErrorList errors;
    const iQueryContext context(1, 1, Database::open(u":memory:"_s, {}, Database::Create, errors));
    QStringList columns;
    for (const Field &field : cRow(context).fields().fields)
        columns << QString::fromLatin1(field.column);
    context.GetDB().execute(u"CREATE TABLE T(_rowid INTEGER PRIMARY KEY, _timestamp, _version, Firma_id, "_s +
                            columns.join(u", "_s) + u")"_s);
    return context;
}

const iQueryContext &filledDatabase()
{
    static const iQueryContext context = [] {
        const iQueryContext result = newDatabase();
        ErrorList errors;
        Transaction transaction(result.GetDB(), errors);
        for (int i = 0; i < rowCount; ++i)
            sample(result, i).Save(errors);
        transaction.commit();
        return result;
    }();
    return context;
}

void listRecords(benchmark::State &state)
{
    const iQueryContext &context = filledDatabase();
    ErrorList errors;
    for (auto _ : state)
        benchmark::DoNotOptimize(list<cRow>(context, errors).size());
}

// The columns as texts and numbers in a plain struct each.
void listPlain(benchmark::State &state)
{
    struct Plain {
        qint64 id, version, firma, n[4], b;
        double d[3];
        QString stamp, t[12];
    };
    sqlite3 *db = filledDatabase().GetDB().handle();
    const QByteArray sql = cRow(filledDatabase()).fields().select(false).toUtf8() + " WHERE Firma_id = 1";
    for (auto _ : state) {
        std::vector<Plain> rows;
        sqlite3_stmt *s;
        sqlite3_prepare_v2(db, sql, -1, &s, nullptr);
        const auto text = [&](int column) {
            return QString::fromUtf8(reinterpret_cast<const char *>(sqlite3_column_text(s, column)),
                                     sqlite3_column_bytes(s, column));
        };
        while (sqlite3_step(s) == SQLITE_ROW) {
            Plain &row = rows.emplace_back();
            row.id = sqlite3_column_int64(s, 0);
            row.version = sqlite3_column_int64(s, 1);
            row.stamp = text(2);
            row.firma = sqlite3_column_int64(s, 3);
            for (int i = 0; i < 10; ++i)
                row.t[i] = text(4 + i);
            for (int i = 0; i < 4; ++i)
                row.n[i] = sqlite3_column_int64(s, 14 + i);
            for (int i = 0; i < 3; ++i)
                row.d[i] = sqlite3_column_double(s, 18 + i);
            row.b = sqlite3_column_int64(s, 21);
            row.t[10] = text(22);
            row.t[11] = text(23);
        }
        sqlite3_finalize(s);
        benchmark::DoNotOptimize(rows.size());
    }
}

void saveRecords(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        const iQueryContext context = newDatabase();
        std::vector<cRow> rows;
        for (int i = 0; i < 10000; ++i)
            rows.push_back(sample(context, i));
        ErrorList errors;
        state.ResumeTiming();
        Transaction transaction(context.GetDB(), errors);
        for (cRow &row : rows)
            row.Save(errors);
        transaction.commit();
    }
}

void savePlain(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        const iQueryContext context = newDatabase();
        std::vector<cRow> rows;
        for (int i = 0; i < 10000; ++i)
            rows.push_back(sample(context, i));
        sqlite3 *db = context.GetDB().handle();
        state.ResumeTiming();
        sqlite3_exec(db, "BEGIN", nullptr, nullptr, nullptr);
        sqlite3_stmt *s;
        sqlite3_prepare_v2(db, rows[0].fields().insert().toUtf8(), -1, &s, nullptr);
        const auto text = [&](int parameter, const QString &value) {
            const QByteArray utf8 = value.toUtf8();
            sqlite3_bind_text(s, parameter, utf8, int(utf8.size()), SQLITE_TRANSIENT);
        };
        for (const cRow &row : rows) {
            text(1, u"2024-04-15 10:30:00"_s);
            sqlite3_bind_int64(s, 2, 1);
            int p = 3;
            for (const QString *t :
                 {&row.t0, &row.t1, &row.t2, &row.t3, &row.t4, &row.t5, &row.t6, &row.t7, &row.t8, &row.t9})
                text(p++, *t);
            for (const int n : {row.n0, row.n1, row.n2, row.n3})
                sqlite3_bind_int64(s, p++, n);
            for (const double d : {row.d0, row.d1, row.d2})
                sqlite3_bind_double(s, p++, d);
            sqlite3_bind_int64(s, p++, row.b0);
            text(p++, mDateTime::GetSQLDate(row.day));
            text(p++, mDateTime::GetSQLDateTime(row.moment));
            sqlite3_step(s);
            sqlite3_reset(s);
        }
        sqlite3_finalize(s);
        sqlite3_exec(db, "COMMIT", nullptr, nullptr, nullptr);
    }
}

} // namespace

BENCHMARK(listPlain)->Unit(benchmark::kMillisecond);
BENCHMARK(listRecords)->Unit(benchmark::kMillisecond);
BENCHMARK(savePlain)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(saveRecords)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK_MAIN();
