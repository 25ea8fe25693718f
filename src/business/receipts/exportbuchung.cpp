#include "business/receipts/exportbuchung.h"

#include "business/firm/currentfirm.h"

#include <utility>

void cExportBuchung::complete(const iQueryContext &context)
{
    if (waehrungFW.isEmpty())
        waehrungFW = iCurrentFirm::GetStandardCurrencyISO(context);
    if (betragFW < 0)
        std::swap(kontoSoll, kontoHaben);
}
