#include "views/receipts/belegdruck.h"

#include "business/masterdata/konto.h"
#include "business/masterdata/steuersatz.h"

void Belegposten::add(const Belegposten &other)
{
    beleg.summeSW += other.beleg.summeSW;
    steuer += other.steuer;
}

const FormFields<Belegposten> &postenFelder()
{
    using P = Belegposten;
    const auto of = [](auto member) { return [=](const P &row) { return FormValue(row.beleg.*member); }; };
    static const FormFields<P> fields{
        {u"B_RowID"_s, &P::id},
        {u"B_Datum"_s, of(&cBeleg::datum)},
        {u"B_BelegNr"_s, of(&cBeleg::belegNr)},
        {u"B_Referenz"_s, of(&cBeleg::referenz)},
        {u"B_Belegart"_s, &P::art},
        {u"B_BewPersonen"_s, of(&cBeleg::bewPersonen)},
        {u"B_BetragSW"_s, [](const P &row) { return row.beleg.summeSW / 100; }},
        {u"B_Steuerbetrag"_s, [](const P &row) { return row.steuer / 100; }},
        {u"B_Nettobetrag"_s, [](const P &row) { return (row.beleg.summeSW - row.steuer) / 100; }},
        {u"B_BetragFW"_s, [](const P &row) { return row.beleg.summeFW / 100; }},
        {u"B_Steuersatz"_s, of(&cBeleg::steuersatz)},
        {u"B_Kurs"_s, of(&cBeleg::kurs)},
        {u"B_Waehrung"_s, of(&cBeleg::waehrung)},
        {u"B_Zahlungsart"_s, of(&cBeleg::zahlungsart)},
        {u"B_Kostenstelle"_s, of(&cBeleg::kostenstelle)},
        {u"B_Notiz"_s, of(&cBeleg::notiz)},
    };
    return fields;
}

std::optional<cFormData> GetBelegFormData(const iQueryContext &context, const std::vector<cBeleg> &receipts,
                                          const QString &filter, ErrorList &errors)
{
    const auto accounts = ofFirm<Konten>(context, errors);
    const auto rates = ofFirm<Steuersaetze>(context, errors);
    if (!accounts || !rates)
        return {};
    std::vector<Belegposten> single, sums;
    QHash<QString, size_t> places; // of the sums, by type
    for (const cBeleg &receipt : receipts) {
        const Belegposten &row =
            single.emplace_back(receipt, accounts->BelegGetName(receipt.belegtext, receipt.belegArt),
                                receipt.BelegGetSteuerbetrag(*rates));
        const QString type = accounts->BelegartGetName(receipt.belegtext);
        if (!places.contains(type)) {
            places[type] = sums.size();
            cBeleg &sum = sums.emplace_back(cBeleg(context), row.art).beleg;
            sum.belegNr = u"-"_s;
            sum.steuersatz = receipt.steuersatz;
        }
        Belegposten &sum = sums[places[type]];
        sum.add(row);
        if (sum.beleg.steuersatz != receipt.steuersatz)
            sum.beleg.steuersatz = u"<div>"_s;
    }
    cFormData data(context, cQJMetaData(u"Belege"_s, u"Belege drucken"_s, u"Belege"_s));
    data.SetTableData(u"BelegKum"_s, postenFelder(), sums);
    data.SetTableData(u"Beleg"_s, postenFelder(), single);
    data.SetDocumentValue(u"B_Filter"_s, filter);
    return data;
}
