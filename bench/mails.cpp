// The outbox of a firm with 100,000 mails: the first screen of a folder is to be there within 100 ms.
#include "business/mail/mail.h"
#include "firm.h"
#include "views/mail/mailversand.h"
#include "windows.h"

namespace {

// One in a hundred waits, and each has some lines of text.
const iQueryContext &firm()
{
    // Built on the first call and shared by all benchmarks of the program, so none of them may
    // change the mails.
    static const iQueryContext context = [] {
        const iQueryContext result = swissFirm();
        const QString text = u"Guten Tag\n\nAnbei erhalten Sie die Abrechnung Ihrer Reise.\n"_s;
        // Every hundredth mail has status 3 and is not sent, which makes 1,000 that wait; the
        // others have status 1. Multiplying by 7919 scatters the 5,000 recipients and the dates,
        // which lie within 90,000 hours or about ten years, so neither follows the order of the
        // rows.
        insertRows(result, u"MAIL"_s,
                   u"Body, Creator_id, MailStatus, Recipient, Send, SendDate, Subject, Size, SizeAlias"_s,
                   u'\'' + text.repeated(20) +
                       u"', 0, CASE WHEN i % 100 THEN 1 ELSE 3 END, 'kunde' || (i * 7919 % 5000) || "
                       "'@example.com', i % 100 > 0, datetime('2015-01-01', (i * 7919 % 90000) || ' hours'), "
                       "'Abrechnung ' || i, i, 0"_s,
                   100000);
        logInAsSystem();
        return result;
    }();
    return context;
}

void firstScreen(benchmark::State &state)
{
    for (auto _ : state) {
        // A new window for each round, as a window used before would no longer show its first
        // screen. Building it and choosing the folder are not measured, only show() and the count.
        state.PauseTiming();
        PageWindow<wMailVersand, Content::Mailversand> window(firm());
        window.page().SBCDarstellung.SelectSegment(int(state.range(0)));
        state.ResumeTiming();
        window.show({.art = Period::ALLE_JAHRE});
        state.counters["mails"] = window.page().LBBrowser.ListCount();
    }
}

void sorted(benchmark::State &state)
{
    PageWindow<wMailVersand, Content::Mailversand> window(firm());
    window.page().SBCDarstellung.SelectSegment(wMailVersand::Gesendet);
    window.show({.art = Period::ALLE_JAHRE});
    for (auto _ : state) {
        // The direction is the same each round; the update after it makes the page load again in
        // that order before it is painted.
        window.page().LBBrowser.sortBy(int(state.range(0)), 1);
        window.page().CmdAction(cmd_update);
        window.paint();
    }
}

void countWaiting(benchmark::State &state)
{
    for (auto _ : state) {
        // Signalled before each count, so that its cost is part of the round.
        firmsChanged();
        benchmark::DoNotOptimize(cMail::GetMailPostausgangAnzahl(firm()));
    }
}

} // namespace

// A fixed number of rounds, since the setup of each is long and the library would otherwise choose
// how many to run.
BENCHMARK(firstScreen)->ArgName("folder")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(sorted)->ArgName("column")->Arg(1)->Arg(9)->Arg(10)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK(countWaiting)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
