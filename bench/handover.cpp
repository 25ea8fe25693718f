// 10,000 bookings for the accounting suite, which should be sent, answered and marked within three seconds.
// The window shouldn't wait longer than a tenth of a second for any part of it ("longest", in ms).
#include "business/exchange/zephonofficeexport.h"
#include "core/json.h"
#include "core/progress.h"
#include "firm.h"
#include "storedtrips.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QLocalServer>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace {

// How long the program was busy between two looks at its window.
struct Pause {
    qint64 longest = 0;
    QElapsedTimer clock;
    void look()
    {
        // The first look has nothing to compare with and only starts the clock. Looks after 0, 40
        // and 130 ms give a longest pause of 90.
        if (clock.isValid())
            longest = std::max(longest, clock.elapsed());
        clock.start();
    }
};

struct LookedAt : Progress {
    explicit LookedAt(Pause &pause) : pause(pause) {}
    Pause &pause;
    // Each refresh during the export counts as a look at the window.
    void refresh() override { pause.look(); }
};

// In place of the suite, which needs no time of its own.
QString answerTo(const QByteArray &request)
{
    QVariantList logs;
    // One answer for each booking sent, with its uuid, by which the two can be matched. The
    // request has to be valid JSON, as the result is used unchecked.
    for (const QVariant &item : fromJson(QString::fromUtf8(request))->toList()) {
        cTransferLog log;
        log.uuid = item.value<Dictionary>().text(u"uuid"_s);
        log.status = u"200"_s;
        log.msgText = u"Importiert"_s;
        logs << QVariant::fromValue(log.Serialize2JSON());
    }
    return toJson(logs);
}

void handOver(benchmark::State &state)
{
    const QTemporaryDir folder;
    const iQueryContext context = swissFirm(folder.filePath(u"trips.sdb"_s));
    // Eight bookings for each trip make the 10,000.
    storeTrips(context, 1250);
    context.GetDB().execute(u"UPDATE BUCHUNGSLISTE SET SummeFW = SummeSW"_s);
    context.GetDB().execute(u"UPDATE REISE SET Status = 0"_s);
    QLocalServer suite;
    // The server must listen before the export connects to its name. Both ends live in this one
    // thread, so the events of both are handled in the loops below.
    suite.listen(folder.filePath(u"suite"_s));
    cZephonOfficeExport run(context, suite.fullServerName());
    run.transferIPC.Connect();
    suite.waitForNewConnection(1000);
    // The socket belongs to the server and goes with it, hence only a reference.
    QLocalSocket &client = *suite.nextPendingConnection();
    qint64 longest = 0;
    for (auto _ : state) {
        ErrorList errors;
        Pause pause;
        // Keeps a reference to the pause, which is declared first and so outlives it.
        LookedAt progress(pause);
        run.offen.load(errors);
        run.Export({}, {{u"statusExport"_s, 1}}, progress);
        JsonTexts texts;
        std::optional<QByteArray> request;
        // The request arrives in pieces, which are gathered until they make a whole text.
        while (!request) {
            pause.look();
            QCoreApplication::processEvents();
            texts.add(client.readAll());
            request = texts.next();
        }
        // Composing the answer is the suite's work and isn't timed.
        state.PauseTiming();
        const QByteArray answer = answerTo(*request).toUtf8();
        state.ResumeTiming();
        client.write(answer);
        // Keeps that work out of the pauses too: the next look starts the clock afresh.
        pause.clock.invalidate();
        while (run.isWaiting()) {
            pause.look();
            QCoreApplication::processEvents();
        }
        // From here on there is a look after every step, so that each is measured as a pause of
        // its own.
        pause.look();
        benchmark::DoNotOptimize(run.GetLogTransferBuchung());
        pause.look();
        if (!run.hasNewBuchungen() || !run.SetMarkDataBuchungen(true, errors))
            state.SkipWithError(cErrorLog::LogToString(errors).toStdString().c_str());
        pause.look();
        // Each round has its own Pause; the worst of all is reported.
        longest = std::max(longest, pause.longest);
    }
    state.counters["longest"] = double(longest);
}

} // namespace

// A single round, as the bookings are stored once before the loop and marked within it.
BENCHMARK(handOver)->Iterations(1)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
