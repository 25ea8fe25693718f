// A trip in a firm that has 100,000 of them: until its window can be used (50 ms at most), and beside it the
// queries for what was entered before, which its fields offer.
#include "business/journeys/eingaben.h"
#include "firm.h"
#include "views/trips/reisebearbeiten.h"
#include "windows.h"

namespace {

// Times the window of a single trip and, apart from it, the queries for earlier entries, in a firm
// in memory. The firm is filled once, at the first call, and shared by both benchmarks. Neither
// writes to it in its own code: openTrip() dismisses each window as soon as it is drawn, and
// enteredBefore() only asks.
const iQueryContext &firm()
{
    static const iQueryContext context = [] {
        const iQueryContext context = firmWith(100000);
        // Values repeat, so that there is much to sum up: 500 places, 1,500 streets and 1,000
        // reasons in 100,000 trips. Trip 50000 goes from "Ort 0", "Weg 500" to the same address,
        // for "Besuch 0".
        const bool stored = context.GetDB().execute(
            u"INSERT INTO REISE (_version, Firma_id, Reise_id, ReiseNr, Gruppe, GruppeNr, Art, PersNr_id, "
            "DatumVon, DatumBis, StartPlz, StartOrt, StartStrasse, ZielPlz, ZielOrt, ZielStrasse, "
            "GrundDerReise) "
            "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100000) "
            "SELECT 1, 1, i, 'R-' || i, 'R-', i, 1 + i % 2, i % 30 + 1, '2020-01-01 08:00:00', "
            "'2020-01-02 18:00:00', i % 500, 'Ort ' || i % 500, 'Weg ' || i % 1500, i % 500, 'Ort ' || i % "
            "500, "
            "'Weg ' || i % 1500, 'Besuch ' || i % 1000 FROM n"_s);
        if (!stored)
            qFatal("%s", qPrintable(context.GetDB().errorMessage()));
        return context;
    }();
    return context;
}

void openTrip(benchmark::State &state)
{
    const Kind kind{.content = Content::Reisen, .noun = {Noun::Die, u"Reise"_s, u"Reisen"_s}};
    const iQueryContext context = firm();
    // Pending events come first, so that work the window has put off is counted too. Then it is
    // drawn and dismissed, which lets runEditor() return.
    cWindowModal::whenShown = [](cWindowModal &window) {
        QApplication::processEvents();
        window.grab();
        window.dismiss();
    };
    const bool isNew = state.range(0);
    for (auto _ : state) {
        const auto params =
            std::make_shared<cDialogParams>(0, isNew ? cDialogParams::New : cDialogParams::Edit, context);
        // An existing trip from the middle of the table; 0 stands for one without a row yet.
        params->rowID = isNew ? 0 : 50000;
        runEditor<wReiseBearbeiten>({kind, context, params});
    }
    // The hook belongs to the class, not to this benchmark, and would act on later windows too.
    cWindowModal::whenShown = {};
}

void enteredBefore(benchmark::State &state)
{
    const iQueryContext context = firm();
    ErrorList errors;
    for (auto _ : state) {
        // Six queries for addresses and one for reasons make a round. Their sizes are used, so the
        // calls can't be dropped as idle.
        for (const char16_t *column :
             {u"StartPlz", u"StartOrt", u"StartStrasse", u"ZielPlz", u"ZielOrt", u"ZielStrasse"})
            benchmark::DoNotOptimize(
                eingabenInReisen.GetAdressen(context, errors, QString::fromUtf16(column), 1).size());
        benchmark::DoNotOptimize(eingabenInReisen.GetGruende(context, errors).size());
    }
}

} // namespace

BENCHMARK(openTrip)->ArgName("new")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(enteredBefore)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
