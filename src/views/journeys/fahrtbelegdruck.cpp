#include "business/masterdata/konto.h"
#include "business/masterdata/steuersatz.h"
#include "views/journeys/fahrtenbuchdruck.h"
#include "views/receipts/belegdruck.h"

#include <span>

namespace {

struct Fahrtbeleg : Belegposten {
    enum Zeile { Beleg, Fahrt, Summe }; // forms know the numbers

    const cFahrt *fahrt;
    Zeile zeile = Beleg;
};

FormFields<Fahrtbeleg> fahrtbelegFelder()
{
    using B = Fahrtbeleg;
    FormFields<B> fields = fieldsFor<B>(postenFelder());
    const auto ofJourney = [&](const QString &name, auto value) {
        fields.push_back({name, [=](const B &row) { return FormValue(std::invoke(value, *row.fahrt)); }});
    };
    ofJourney(u"B_FahrtID"_s, &cFahrt::fahrt_id);
    ofJourney(u"B_Kennzeichen"_s, &cFahrt::kennzeichen);
    ofJourney(u"B_FahrtGrund"_s, &cFahrt::grundderfahrt);
    ofJourney(u"B_FahrtStartOrt"_s, [](const cFahrt &journey) { return journey.strecke.start.ort; });
    ofJourney(u"B_FahrtZielOrt"_s, [](const cFahrt &journey) { return journey.strecke.ziel.ort; });
    fields.push_back({u"B_ZeilenArt"_s, [](const B &row) { return int(row.zeile); }});
    fields.push_back({u"B_Art"_s, &B::art});
    fields.push_back({u"B_SummeSW"_s, [](const B &row) { return row.beleg.summeSW / 100; }});
    fields.push_back({u"B_SummeFW"_s, [](const B &row) { return row.beleg.summeFW / 100; }});
    return fields;
}

// Those of one journey after the other.
std::vector<Fahrtbeleg> belegeOf(const iQueryContext &context, const std::vector<FahrtZeile> &journeys,
                                 ErrorList &errors)
{
    QList<RowId> owners;
    for (const cFahrt &journey : journeys)
        owners << journey.GetRowID();
    const auto receipts = cBeleg::LoadBelege(context, cBeleg::FAHRT, owners, errors);
    const auto accounts = ofFirm<Konten>(context, errors);
    const auto rates = ofFirm<Steuersaetze>(context, errors);
    std::vector<Fahrtbeleg> rows;
    if (!receipts || !accounts || !rates) {
        fail(errors, u"Die Fahrtenbelege konnten nicht geladen werden!"_s);
        return rows;
    }
    for (const cFahrt &journey : journeys) {
        for (const auto &receipt : receipts->value(journey.GetRowID()))
            rows.push_back({postenOf(*receipt, *accounts, *rates), &journey});
    }
    return rows;
}

Fahrtbeleg zeileOf(const cFahrt &journey, Fahrtbeleg::Zeile kind, const QString &text)
{
    return {{cBeleg(journey.context()), text, 0, journey.fahrt_id}, &journey, kind};
}

// ", Start: Bern, Ziel: Thun"
QString wegText(const Strecke &way)
{
    const QString &start = way.start.ort, &end = way.ziel.ort;
    if (end.isEmpty())
        return {};
    return (start.isEmpty() || sameText(start, end) ? QString() : u", Start: "_s + start) + u", Ziel: "_s +
           end;
}

// Amounts of different currencies have no sum.
void addFahrt(std::vector<Fahrtbeleg> &rows, std::span<const Fahrtbeleg> receipts)
{
    const cFahrt &journey = *receipts.front().fahrt;
    const QString number = QString::number(journey.fahrt_id);
    rows.push_back(zeileOf(journey, Fahrtbeleg::Fahrt, u"FahrtID: "_s + number + wegText(journey.strecke)));
    Fahrtbeleg sum = zeileOf(journey, Fahrtbeleg::Summe, u"Summe Belege zu FahrtID "_s + number);
    bool isOneCurrency = true;
    for (const Fahrtbeleg &receipt : receipts) {
        sum.add(receipt);
        isOneCurrency &= sameText(receipt.beleg.waehrung, receipts.front().beleg.waehrung);
        sum.beleg.summeFW = isOneCurrency ? sum.beleg.summeFW + receipt.beleg.summeFW : 0;
        rows.push_back(receipt);
    }
    rows.push_back(sum);
}

} // namespace

void setBelege(cFormData &data, const iQueryContext &context, const std::vector<FahrtZeile> &journeys,
               ErrorList &errors)
{
    std::vector<Fahrtbeleg> receipts = belegeOf(context, journeys, errors);
    for (Fahrtbeleg &row : receipts) {
        row.id = row.beleg.GetRowID();
        row.art = row.beleg.belegtext;
    }
    data.SetTableData(u"Beleg"_s, fahrtbelegFelder(), receipts);
}

void setBelegliste(cFormData &data, const iQueryContext &context, const std::vector<FahrtZeile> &journeys,
                   ErrorList &errors)
{
    const std::vector<Fahrtbeleg> receipts = belegeOf(context, journeys, errors);
    std::vector<Fahrtbeleg> rows;
    for (auto first = receipts.begin(); first != receipts.end();) {
        const auto next = std::find_if(first, receipts.end(),
                                       [&](const Fahrtbeleg &row) { return row.fahrt != first->fahrt; });
        addFahrt(rows, {first, next});
        first = next;
    }
    data.SetTableData(u"Beleg"_s, fahrtbelegFelder(), rows);
}
