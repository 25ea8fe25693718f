// What the forms for lists of receipts print: the receipts, and their sums by type.
#pragma once

#include "business/receipts/beleg.h"
#include "forms/formdata.h"

// A row of such a table: a receipt, or the sum of several.
struct Belegposten {
    cBeleg beleg;
    QString art; // what its type is called
    double steuer = 0;
    RowId id = beleg.source_id;

    void add(const Belegposten &other);
};
const FormFields<Belegposten> &postenFelder();

// Nothing when the names of the types or the tax rates can't be read.
std::optional<cFormData> GetBelegFormData(const iQueryContext &context, const std::vector<cBeleg> &receipts,
                                          const QString &filter, ErrorList &errors);
