#include "business/masterdata/zahlungsartkosten.h"

#include "business/masterdata/konto.h"

std::unique_ptr<Saldenbaum> cZahlungsartKosten::GetListAuswertung(const iQueryContext &context,
                                                                  ErrorList &errors,
                                                                  const Auswertungsfilter &filter)
{
    auto tree = std::make_unique<Saldenbaum>(context, filter, u"Bezeichnung FROM KONTO"_s);
    cTreeList &privat = tree->addGroup(u"Privat-Zahlung"_s), &firma = tree->addGroup(u"Firmen-Zahlung"_s);
    for (const cKonto &type : cKonto::ZahlungsArtGetList(context, errors))
        tree->addChosen(type.GetRowID(), type.bezeichnung, type.bemerkung,
                        type.art == cKonto::Firma ? &firma : &privat);
    tree->addUp(belegquelle(context, errors, u"b.Zahlungsart"_s), errors);
    return tree;
}
