// What the forms for lists of receipts print: the receipts, and their sums by type.
#pragma once

#include "business/receipts/beleg.h"
#include "forms/formdata.h"

// Nothing when the names of the types or the tax rates can't be read.
std::optional<cFormData> GetBelegFormData(const iQueryContext &context, const std::vector<cBeleg> &receipts,
                                          const QString &filter, ErrorList &errors);
