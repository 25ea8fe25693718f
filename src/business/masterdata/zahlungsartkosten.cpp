#include "business/masterdata/zahlungsartkosten.h"

#include "business/masterdata/konto.h"

std::unique_ptr<cTreeList> cZahlungsartKosten::GetListAuswertung(const iQueryContext &context,
                                                                 ErrorList &errors,
                                                                 const Auswertungsfilter &filter)
{
    Saldenbaum tree(context, errors, filter, u"Bezeichnung FROM KONTO"_s);
    cTreeList &privat = tree.addGroup(u"Privat-Zahlung"_s), &firma = tree.addGroup(u"Firmen-Zahlung"_s);
    for (const cKonto &type : cKonto::ZahlungsArtGetList(context, errors))
        tree.addTarget(type.GetRowID(), type.bezeichnung, type.bemerkung,
                       type.art == cKonto::Firma ? &firma : &privat);
    return tree.ofReceipts(u"b.Zahlungsart"_s);
}
