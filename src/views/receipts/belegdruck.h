// What the forms for lists of receipts print: the receipts, and their sums by type.
#pragma once

#include "business/receipts/beleg.h"
#include "forms/formdata.h"

// The own fields of a table, and what it takes from the receipt of a row itself; a sum has none.
template <class Row, class Find>
FormFields<Row> mitBelegfeldern(FormFields<Row> fields, const QString &prefix, Find belegOf)
{
    const auto add = [&]<class Value>(const QString &name, Value cBeleg::*value) {
        fields.push_back({prefix + name, [=](const Row &row) {
                              const cBeleg *beleg = belegOf(row);
                              return FormValue(beleg ? beleg->*value : Value());
                          }});
    };
    add(u"Datum"_s, &cBeleg::datum);
    add(u"Referenz"_s, &cBeleg::referenz);
    add(u"BewPersonen"_s, &cBeleg::bewPersonen);
    add(u"Kurs"_s, &cBeleg::kurs);
    add(u"Waehrung"_s, &cBeleg::waehrung);
    add(u"Zahlungsart"_s, &cBeleg::zahlungsart);
    add(u"Kostenstelle"_s, &cBeleg::kostenstelle);
    add(u"Notiz"_s, &cBeleg::notiz);
    return fields;
}

QString steuersatzOf(const cBeleg &receipt); // "-" for none, which older receipts leave empty

// A row of such a table: a receipt, or the sum of several.
struct Belegposten {
    cBeleg beleg;
    QString art; // what its type is called
    double steuer = 0;
    RowId id = beleg.source_id;

    void add(const Belegposten &other);
};
const FormFields<Belegposten> &postenFelder();

// Rounded, so that sums agree with their rows: one in another currency has fractions of a cent.
Belegposten postenOf(const cBeleg &receipt, const Konten &accounts, const Steuersaetze &rates);

// Nothing when the names of the types or the tax rates can't be read.
std::optional<cFormData> GetBelegFormData(const iQueryContext &context, const std::vector<cBeleg> &receipts,
                                          const QString &filter, ErrorList &errors);
