// The flat rates that come with the program for a German firm: read once, then asked for a trip of 14 days.
#include "business/masterdata/pauschalen.h"
#include "core/programfolders.h"
#include "core/session.h"
#include "database/database.h"

#include <QCoreApplication>
#include <benchmark/benchmark.h>

namespace {

// Times reading the flat rates of the template database and working out a trip with them. The
// template is opened at the first call and becomes the session's business; the context returned is
// that of its German firm. reading() builds the rates anew in each round, while tripOfTwoWeeks()
// gets them through ofFirm() and mostly measures the lookups.
const iQueryContext &germanFirm()
{
    static const iQueryContext context = [] {
        ErrorList errors;
        setEdition(Edition::Zephon);
        // Opened read-only, so that no run can alter the template.
        Session::current().business =
            Database::open(templateFolder() + u"/Template.sdb"_s, {}, Database::ReadOnly, errors);
        // A context without a firm is enough to look for one. The next line relies on at least one
        // row being found.
        const Rows firms = iQueryContext().GetDB().select(u"SELECT _rowid FROM FIRMA WHERE FALand = ?"_s,
                                                          {u"Deutschland"_s});
        return iQueryContext(firms.first().value(0).toLongLong(), 1);
    }();
    return context;
}

void reading(benchmark::State &state)
{
    ErrorList errors;
    for (auto _ : state)
        benchmark::DoNotOptimize(Pauschalen(germanFirm(), errors));
}

void tripOfTwoWeeks(benchmark::State &state)
{
    const iQueryContext &context = germanFirm();
    ErrorList errors;
    for (auto _ : state) {
        const auto rates = ofFirm<Pauschalen>(context, errors);
        double sum = 0;
        // The end is excluded: 3 to 16 March, 14 days.
        for (QDate day(2025, 3, 3); day < QDate(2025, 3, 17); day = day.addDays(1)) {
            const cPauschale *meals = rates->GetPauschaleVerpflegung(4, 2, u"Frankreich"_s);
            const cPauschale *night = rates->GetPauschaleUebernachtung(2, u"Frankreich"_s, false);
            sum += meals->GetPSatzFromDate(day).value() + night->GetPSatzFromDate(day).value();
            // Each reduction is worked out from the meal rate of the same day, so a day takes five
            // lookups and five amounts.
            for (const auto meal : {cPauschale::Fruehstueck, cPauschale::Mittagessen, cPauschale::Abendessen})
                sum -= rates->GetPauschaleKuerzung(meal)->KuerzungGetBetrag(*meals, day).value();
        }
        // Uses the sum, without which the calculation could be optimised away.
        benchmark::DoNotOptimize(sum);
    }
}

} // namespace

BENCHMARK(reading)->Unit(benchmark::kMicrosecond);
BENCHMARK(tripOfTwoWeeks)->Unit(benchmark::kMicrosecond);

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv); // knows where the templates are
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
