// Records in a firm of 10,000 and of 100,000 journeys and receipts, beside the plain C interface doing the
// same work: reading journeys; saving and deleting cost centres with their checks and indices. Receipts,
// journeys and trips are saved beside what SQLite is asked for them, asked by hand.
#include "business/journeys/fahrt.h"
#include "business/masterdata/kostenstelle.h"
#include "business/trips/reise.h"
#include "firm.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <sqlite3.h>
#include <variant>

namespace {

// A statement as one writes it without any help.
class Plain {
public:
    // The length -1 lets SQLite read up to the closing zero of the text. The statement belongs to
    // the context's connection and has to be gone before that is closed.
    Plain(const iQueryContext &context, const QByteArray &sql)
    {
        sqlite3_prepare_v2(context.GetDB().handle(), sql, -1, &m_statement, nullptr);
    }
    // Two copies would finalise the same statement twice.
    Plain(const Plain &) = delete;
    ~Plain() { sqlite3_finalize(m_statement); }

    // A caller must pass exactly qint64, double or QString: a plain int converts to both number
    // types equally well and does not compile, hence the qint64(1) further down.
    void bind(int parameter, qint64 value) { sqlite3_bind_int64(m_statement, parameter, value); }
    void bind(int parameter, double value) { sqlite3_bind_double(m_statement, parameter, value); }
    void bind(int parameter, const QString &value)
    {
        const QByteArray utf8 = value.toUtf8();
        // SQLITE_TRANSIENT makes SQLite copy the bytes, since utf8 is gone when bind() returns but
        // the statement runs later.
        sqlite3_bind_text(m_statement, parameter, utf8, int(utf8.size()), SQLITE_TRANSIENT);
    }
    template <typename... Values>
    void run(const Values &...values)
    {
        // Binds the values from left to right to the parameters 1, 2 and so on. The call without
        // arguments then picks the plain run(), which is preferred to the template, so it does not
        // call itself.
        int parameter = 0;
        (bind(++parameter, values), ...);
        run();
    }
    void run()
    {
        // Rows are fetched and dropped. The reset makes the statement ready for the next run and
        // keeps its bindings.
        while (next()) {
        }
        sqlite3_reset(m_statement);
    }
    bool next() { return sqlite3_step(m_statement) == SQLITE_ROW; }
    qint64 integer(int column) { return sqlite3_column_int64(m_statement, column); }
    QString text(int column)
    {
        // The text is copied, as SQLite's pointer holds only until the next step. Columns count
        // from 0, while parameters count from 1.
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
    // The first four entries are for the columns that select() puts before those of the table's
    // fields; the third of them is read as text. Each entry must stand at the position of its
    // column.
    std::vector<bool> isText{false, false, true, false};
    // The blank journey only tells the type of each field. QDate and QDateTime have higher type
    // numbers than QString and so are read as texts too, as SQLite stores them.
    for (const Field &field : table.fields)
        isText.push_back(field.get(blank).typeId() >= QMetaType::QString);
    const auto texts = std::ranges::count(isText, true);
    measured(state, [&] {
        std::vector<Journey> journeys;
        // Prepared anew for each reading, so compiling the statement is part of the time.
        Plain rows(context, table.select(false).toUtf8() + " WHERE Firma_id = 1");
        while (rows.next()) {
            Journey &journey = journeys.emplace_back();
            // With the exact sizes known, each of the two vectors asks for memory only once.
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
    // Runs one batch of 1,000 in a single transaction, commit included. Any error ends the
    // program, because failed work would be quick and pass for a good time.
    const auto inTransaction = [&](const auto &work) {
        ErrorList errors;
        Transaction transaction(context.GetDB(), errors);
        for (int i = 0; i < atOnce; ++i)
            work(i, errors);
        if (!transaction.commit() || !errors.isEmpty())
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    };
    for (auto _ : state) {
        // The clock runs at the start and the end of a round. For deleting it stands during the
        // save, for saving during the removal. The removal also leaves the table as it was for the
        // next round.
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
    // The same objects serve all rounds. Delete() needs what the save before it put into them, so
    // the two must alternate.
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
    // The statements are prepared once, outside the rounds. This one asks whether another row has
    // the name; for a new row the excluded number is 0.
    Plain unique(context,
                 "SELECT 1 FROM KOSTENSTELLE WHERE Name = ? AND _rowid <> ? AND Firma_id = ? LIMIT 1");
    Plain insert(context, "INSERT INTO KOSTENSTELLE (_timestamp, _version, Firma_id, Name, Beschreibung, "
                          "Bemerkung) VALUES (?, 1, ?, ?, ?, ?)");
    // Before a cost centre is deleted, each column that can name it is asked for a use, seven in
    // all. Pointers, because a Plain can be neither copied nor moved.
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
            // Has to be read directly after the insert, since any later insert on this connection
            // replaces it; the removal needs it.
            ids[i] = sqlite3_last_insert_rowid(context.GetDB().handle());
        },
        [&](int i, ErrorList &) {
            for (const auto &use : uses)
                use->run(nameOf(i), qint64(1));
            remove.run(ids[i]);
        });
}

// What SQLite is asked while records are saved, to be asked by hand.
class Asked {
public:
    // Listens while save() runs and writes down each statement with its values; run() then repeats
    // them in the same order. The hook gets the address of this object, so it is removed before
    // the constructor ends. What run() executes later is not recorded.
    template <typename Save>
    Asked(const iQueryContext &context, Save save) : m_context(context)
    {
        sqlite3 *const database = context.GetDB().handle();
        sqlite3_trace_v2(database, SQLITE_TRACE_STMT, &Asked::note, this);
        save();
        sqlite3_trace_v2(database, 0, nullptr, nullptr);
    }
    // Binds the recorded values again before each run, because several questions can share one
    // statement. Rows that come back are fetched and dropped.
    void run() const
    {
        for (const Question &question : m_questions) {
            int parameter = 0;
            for (const Value &value : question.values)
                std::visit([&](const auto &known) { question.statement->bind(++parameter, known); }, value);
            question.statement->run();
        }
    }

private:
    using Value = std::variant<qint64, double, QString>;
    // The statement belongs to m_statements; this only points to it, and the pointer stays good
    // while the map grows.
    struct Question {
        Plain *statement;
        std::vector<Value> values;
    };

    // Static, as SQLite calls it as a C function. The second argument is the object given at
    // registration, the third the statement that starts.
    static int note(unsigned, void *asked, void *statement, void *)
    {
        static_cast<Asked *>(asked)->add(static_cast<sqlite3_stmt *>(statement));
        return 0;
    }
    // SQLite does not hand out bound values, so they are read from the expanded text. Both texts
    // are walked side by side: they agree except where the first has a '?', and there the second
    // has a literal. "Name = ? AND Firma_id = ?" beside "Name = 'Rot' AND Firma_id = 1" gives
    // 'Rot' and 1.
    void add(sqlite3_stmt *statement)
    {
        const QByteArray sql = sqlite3_sql(statement);
        if (sql.startsWith("PRAGMA") || sql.startsWith("SAVEPOINT") || sql.startsWith("RELEASE"))
            return; // what only the records need
        // Each text is compiled once, when it first appears, and shared by all questions with it.
        std::unique_ptr<Plain> &own = m_statements[sql];
        if (!own)
            own = std::make_unique<Plain>(m_context, sql);
        Question question{own.get(), std::vector<Value>(sqlite3_bind_parameter_count(statement))};
        char *const expanded = sqlite3_expanded_sql(statement);
        size_t next = 0;
        for (const char *from = sql.constData(), *to = expanded; *from; ++from) {
            if (*from != '?')
                ++to;
            else if (isdigit(from[1]))
                question.values[*++from - '1'] = literal(to);
            else
                question.values[next++] = literal(to);
        }
        // SQLite allocated the text, so it must also free it.
        sqlite3_free(expanded);
        m_questions.push_back(std::move(question));
    }
    // Reads one value and moves the caller's pointer behind it, so that the walk in add() stays in
    // step.
    static Value literal(const char *&text)
    {
        if (*text != '\'') {
            const char *const begin = text;
            // A number ends at a space, a comma, a bracket or the end of the text. With a point it
            // becomes a double, otherwise an integer: "12.5)" gives 12.5 and leaves the bracket.
            text += strcspn(text, " ,)");
            const QByteArray number(begin, text - begin);
            return number.contains('.') ? Value(number.toDouble()) : Value(number.toLongLong());
        }
        QByteArray value;
        // A quote within a text is doubled. At the first of two the loop goes on, skips it and
        // takes the second, so 'it''s' gives it's; a single one ends the text.
        for (++text; *text != '\'' || text[1] == '\''; ++text) {
            text += *text == '\'';
            value += *text;
        }
        ++text;
        return QString::fromUtf8(value);
    }

    // Declared before the statements and thus destroyed after them.
    const iQueryContext m_context;
    std::map<QByteArray, std::unique_ptr<Plain>> m_statements;
    std::vector<Question> m_questions;
};

// The logbook of a vehicle, its driver, and what receipts need.
iQueryContext workingFirm()
{
    const iQueryContext context = firmWith(10000);
    // The fill() functions depend on these rows: the driver P-1, vehicle 100 with its first
    // reading 1, the accounts 'Taxi' and 'Bar', the currency CHF and the business year from 2020.
    // Change both together, or the records no longer match what they refer to.
    for (const QString &sql :
         {u"UPDATE FIRMA SET WJBegin = '2020-01-01'"_s, u"INSERT INTO BENUTZER (_rowid) VALUES (1)"_s,
          u"INSERT INTO FAHRER (Firma_id, PersNr_id, Matchcode, Name) VALUES (1, 'P-1', 'Rot', 'Rot')"_s,
          u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, AnfangKmStand) VALUES (1, 100, 1)"_s,
          u"INSERT INTO KONTO (Firma_id, Typ, Bezeichnung) VALUES (1, 0, 'Taxi'), (1, 1, 'Bar')"_s,
          u"INSERT INTO WAEHRUNG (Firma_id, ISOCode, Faktor, Kurs) VALUES (1, 'CHF', 1, 1)"_s}) {
        if (!context.GetDB().execute(sql))
            qFatal("%s", qPrintable(context.GetDB().errorMessage()));
    }
    return context;
}

// In UTC, so adding hours never meets a change to summer time.
const QDateTime start(QDate(2020, 1, 1), QTime(8, 0), Qt::UTC);

void fill(cBeleg &receipt, int i)
{
    receipt.datum = start.date();
    receipt.belegNr = u"RE-%1"_s.arg(i);
    receipt.belegtext = u"Taxi"_s;
    receipt.zahlungsart = u"Bar"_s;
    receipt.waehrung = u"CHF"_s;
    receipt.kurs = 1;
    receipt.betrag = receipt.summeFW = receipt.summeSW = 1250;
    receipt.notiz = u"Was dazu zu sagen war"_s;
}

// Journey i starts i hours after 8:00 and takes half an hour; its departure is the arrival of the
// one before. i = 2 runs from 10:00 to 10:30 and from 21 to 31. So the journeys neither overlap
// nor leave gaps.
void fill(cFahrt &journey, int i)
{
    journey.fahrzeug = 100;
    journey.fahrer = u"P-1"_s;
    journey.fahrerName = u"Rot"_s;
    journey.art = cFahrt::Dienstlich;
    journey.datumvon = start.addSecs(i * 3600);
    journey.datumbis = start.addSecs(i * 3600 + 1800);
    journey.kmstandabfahrt = 1 + i * 10;
    journey.kmstandankunft = 11 + i * 10;
    journey.strecke = {{u"8000"_s, u"Zürich"_s, u"Seeweg 1"_s}, {u"3000"_s, u"Bern"_s, u"Platz 3"_s}, {}};
    journey.grundderfahrt = u"Besuch beim Kunden"_s;
}

// All trips share the same two days and differ only in their number.
void fill(cReise &trip, int i)
{
    trip.reiseNr = u"R-%1"_s.arg(i);
    trip.art = cReise::Inland;
    trip.fahrer = u"P-1"_s;
    trip.fahrerName = u"Rot"_s;
    trip.datumvon = start;
    trip.datumbis = start.addDays(1);
    trip.strecke = {{u"8000"_s, u"Zürich"_s, u"Seeweg 1"_s}, {u"3000"_s, u"Bern"_s, u"Platz 3"_s}, {}};
    trip.grundderreise = u"Besuch beim Kunden"_s;
}

// Measures saving 1,000 records, or with byHand only the statements that such a save sends. Both
// begin with one recorded save, so the database and the memory have gone through the same.
template <typename Record, bool byHand>
void save(benchmark::State &state)
{
    const iQueryContext context = workingFirm();
    std::vector<Record> records(atOnce, Record(context));
    ErrorList errors;
    const auto saveAll = [&] {
        for (Record &record : records)
            record.Save(errors);
        if (!errors.isEmpty())
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors.mid(0, 3))));
    };
    const auto prepare = [&] {
        for (int i = 0; i < atOnce; ++i) {
            // A new record each time, as an earlier Save() has changed the old one and would make
            // the next an update instead of an insert.
            records[i] = Record(context);
            records[i].firma_id = 1;
            fill(records[i], i);
        }
    };
    const auto undone = [&](const auto &work) { // with what was saved
        // Never committed, so the transaction is rolled back when it goes out of scope. Each round
        // therefore meets the same database, and the recorded inserts can be repeated.
        Transaction transaction(context.GetDB(), errors);
        work();
    };
    std::optional<Asked> asked;
    prepare();
    // The recording needs records that are ready and happens before the first round. It is undone
    // as well, or its rows would stand in the way of those to come.
    undone([&] { asked.emplace(context, saveAll); });
    for (auto _ : state) {
        state.PauseTiming();
        prepare();
        undone([&] {
            // The clock starts after the transaction has begun and stops before it is rolled back,
            // so neither is measured; filling the records is left out too.
            state.ResumeTiming();
            byHand ? asked->run() : saveAll();
            state.PauseTiming();
        });
        state.ResumeTiming();
    }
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
BENCHMARK(save<cBeleg, true>)->Name("saveReceiptsPlain")->Unit(benchmark::kMillisecond);
BENCHMARK(save<cBeleg, false>)->Name("saveReceipts")->Unit(benchmark::kMillisecond); // 2 times
BENCHMARK(save<cFahrt, true>)->Name("saveJourneysPlain")->Unit(benchmark::kMillisecond);
BENCHMARK(save<cFahrt, false>)->Name("saveJourneys")->Unit(benchmark::kMillisecond); // 2 times
BENCHMARK(save<cReise, true>)->Name("saveTripsPlain")->Unit(benchmark::kMillisecond);
BENCHMARK(save<cReise, false>)->Name("saveTrips")->Unit(benchmark::kMillisecond); // 2 times

int main(int argc, char **argv)
{
    // Memory stays with the program: what the system needs to hand it out is not what is compared.
    mallopt(M_MMAP_MAX, 0);
    // Freed memory is not given back to the system, so later rounds find it already there. Both
    // settings must come before the benchmarks allocate, which is why main() is written out here.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
