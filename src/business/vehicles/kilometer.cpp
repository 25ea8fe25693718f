#include "business/vehicles/kilometer.h"

#include "core/numbers.h"

Kilometer mLookupAndFormat::KilometerGetAnteil(double total, const Kilometer &kilometres, int decimals)
{
    const double all = decimals == 1 ? 1000 : decimals == 2 ? 10000 : decimals == 3 ? 100000 : 100;
    const auto share = [=](double part) { return part > 0 ? roundHalfUp(part * all / total) : 0; };
    if (total <= 0)
        return {};
    Kilometer shares{.dienstlich = share(kilometres.dienstlich)};
    if (kilometres.privat > 0)
        shares.privat = kilometres.arbeit != 0 ? share(kilometres.privat) : all - shares.dienstlich;
    if (kilometres.arbeit > 0) {
        const bool isAlone = kilometres.dienstlich <= 0 && kilometres.privat <= 0;
        shares.arbeit = isAlone ? share(kilometres.arbeit) : all - shares.dienstlich - shares.privat;
    }
    return shares;
}
