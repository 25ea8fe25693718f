/*
 * Lists the tax rates by name, description and percentage. rateOf() divides the stored hundredths
 * by 100 and adds the basis, so 700 with berechnung false reads 7.00 % v.H.
 */
#include "views/masterdata/steuersatzverwaltung.h"

#include "core/numbers.h"

static Cell rateOf(const cSteuerSatz &rate)
{
    return Cell(formatNumber(rate.prozent / 100., u"0.00") + (rate.berechnung ? u" % i.H."_s : u" % v.H."_s),
                rate.prozent);
}

wSteuersatzVerwaltung::wSteuersatzVerwaltung(const PageCall &call)
    : ListPage(call, {.columns = {{u"Name"_s, u"2*"_s, &cSteuerSatz::name},
                                  {u"Beschreibung"_s, u"6*"_s, &cSteuerSatz::beschreibung},
                                  {u"Steuersatz"_s, u"2*"_s, rateOf}}})
{
    selectsOnFocus = true;
}
