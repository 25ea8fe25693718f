// A database on a server that answers after 1 ms, as in an office, or after 20: with 20,000 journeys and
// 2,000 trips its pages and the editor of a trip are to open within 100 ms each, and a trip is saved within
// 100 ms. Twenty clients that each save a receipt every five seconds are to wait less than 100 ms in the
// median.
#include "database/server.h"
#include "business/trips/hinweise.h"
#include "business/trips/neubuchung.h"
#include "core/progress.h"
#include "database/opendatabase.h"
#include "firm.h"
#include "storedtrips.h"
#include "support/databaseserver.h"
#include "support/link.h"
#include "views/journeys/fahrtenverwaltung.h"
#include "views/trips/reisebearbeiten.h"
#include "views/trips/reiseverwaltung.h"
#include "windows.h"

#include <QRandomGenerator>
#include <QThread>
#include <mutex>

namespace {

DatabaseServer &server()
{
    static DatabaseServer served;
    static const bool filled = [] {
        const iQueryContext context = firmWith(20000, served.path(u"Travel"_s));
        storeTrips(context, 2000);
        context.GetDB().execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen, Historisch) "
                                "SELECT DISTINCT 1, Fahrzeug_id, 'ZH ' || Fahrzeug_id, 0 FROM FAHRT"_s);
        Session::current().business.reset();
        return true;
    }();
    Q_UNUSED(filled)
    return served;
}

std::shared_ptr<CubeSQLServer> connectThrough(const Link &link)
{
    cCubeSQLServerConnection connection = server().connection();
    connection.port = link.port();
    ErrorList errors;
    auto client = std::make_shared<CubeSQLServer>(connection);
    if (!client->connect(errors) || !client->openDatabase(errors))
        qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    return client;
}

struct Office {
    Link link;
    const iQueryContext context{1, 1};

    explicit Office(int delay) : link(server().connection().port, delay)
    {
        const auto client = connectThrough(link);
        client->keepAlive();
        Session::current().business = client;
        logInAsSystem();
    }
    ~Office() { Session::current().business.reset(); }
};

template <class Page, Content content>
void openPage(benchmark::State &state)
{
    const Office office(int(state.range(0)));
    for (auto _ : state) {
        state.PauseTiming();
        {
            PageWindow<Page, content> window(office.context);
            state.ResumeTiming();
            window.show({.art = Period::ALLE_JAHRE});
            state.PauseTiming();
            state.counters["rows"] = window.page().LBBrowser.ListCount();
        }
        state.ResumeTiming();
    }
}

void openTrip(benchmark::State &state)
{
    const Office office(int(state.range(0)));
    const Kind kind{.content = Content::Reisen, .noun = {Noun::Die, u"Reise"_s, u"Reisen"_s}};
    cWindowModal::whenShown = [](cWindowModal &window) { window.dismiss(); };
    for (auto _ : state)
        runEditor<wReiseBearbeiten>(
            {kind, office.context, std::make_shared<cDialogParams>(7, cDialogParams::Edit, office.context)});
    cWindowModal::whenShown = {};
}

void saveTrip(benchmark::State &state)
{
    const Office office(int(state.range(0)));
    ErrorList errors;
    cReise trip(office.context);
    bool done = trip.Load(7, errors);
    for (auto _ : state)
        done = done && trip.Save(errors, false);
    if (!done)
        qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
}

// What is said of a trip after each pause in typing.
void remarks(benchmark::State &state)
{
    const Office office(int(state.range(0)));
    ErrorList errors;
    cReise trip(office.context);
    trip.Load(7, errors);
    const auto rates = ofFirm<Reisesaetze>(office.context, errors);
    const int before = office.link.exchanges();
    for (auto _ : state)
        GetHinweise(trip, GetReisekostenabrechnung(trip, *rates), *rates, errors);
    state.counters["exchanges"] = double(office.link.exchanges() - before) / double(state.iterations());
}

// As after a change of flat rates. Nobody else can save meanwhile.
void bookTripsAnew(benchmark::State &state)
{
    const Office office(int(state.range(0)));
    office.context.GetDB().execute(u"UPDATE REISE SET Status = 1"_s);
    QList<RowId> trips(900);
    std::iota(trips.begin(), trips.end(), 1);
    for (auto _ : state) {
        ErrorList errors;
        Progress silent;
        Transaction transaction(office.context.GetDB(), errors); // is taken back
        if (!bookAgain(office.context, trips, silent, errors))
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    }
}

// As many statements as the program needs for a receipt.
void saveReceipt(Database &database)
{
    ErrorList errors;
    for (int i = 0; i < 5; ++i)
        database.select(u"SELECT * FROM KONTO WHERE Firma_id = 1 AND Nummer = ?"_s, {i});
    Transaction transaction(database, errors);
    const Rows number =
        database.select(u"SELECT MAX(GruppeNr) FROM BELEG WHERE Firma_id = 1 AND Gruppe = ?"_s, {u"B"_s});
    const bool saved =
        database.execute(
            u"INSERT INTO BELEG (Firma_id, Gruppe, GruppeNr, Text) VALUES (1, 'B', ?, 'Hotel')"_s,
            {number.first().value(0).toInt() + 1}) &&
        transaction.commit();
    if (!saved)
        qFatal("%s", qPrintable(database.errorMessage()));
}

void twentyClients(benchmark::State &state)
{
    constexpr int clients = 20, saves = 4, pause = 5000; // ms
    const Link link(server().connection().port, 0);
    std::vector<qint64> waited; // microseconds
    std::mutex waitedMutex;
    for (auto _ : state) {
        std::vector<std::shared_ptr<CubeSQLServer>> databases;
        std::vector<std::unique_ptr<QThread>> threads;
        for (int i = 0; i < clients; ++i) {
            const auto database = databases.emplace_back(connectThrough(link));
            threads.emplace_back(QThread::create([&, database] {
                for (int save = 0; save < saves; ++save) {
                    QThread::msleep(QRandomGenerator::global()->bounded(2 * pause));
                    QElapsedTimer timer;
                    timer.start();
                    saveReceipt(*database);
                    const std::lock_guard alone(waitedMutex);
                    waited.push_back(timer.nsecsElapsed() / 1000);
                }
                database->useIn(*qApp->thread());
            }));
            database->useIn(*threads.back());
            threads.back()->start();
        }
        for (const auto &thread : threads)
            thread->wait();
    }
    std::ranges::sort(waited);
    state.counters["median_ms"] = double(waited[waited.size() / 2]) / 1000;
    state.counters["longest_ms"] = double(waited.back()) / 1000;
}

} // namespace

BENCHMARK(openPage<wFahrtenVerwaltung, Content::Fahrten>)
    ->ArgName("delay")
    ->Arg(1)
    ->Arg(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK(openPage<wReiseVerwaltung, Content::Reisen>)
    ->ArgName("delay")
    ->Arg(1)
    ->Arg(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK(openTrip)->ArgName("delay")->Arg(1)->Arg(20)->Unit(benchmark::kMillisecond);
BENCHMARK(remarks)->ArgName("delay")->Arg(1)->Arg(20)->Unit(benchmark::kMillisecond);
BENCHMARK(saveTrip)->ArgName("delay")->Arg(1)->Arg(20)->Unit(benchmark::kMillisecond);
BENCHMARK(bookTripsAnew)->ArgName("delay")->Arg(1)->Arg(20)->Unit(benchmark::kMillisecond);
BENCHMARK(twentyClients)->Iterations(1)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
