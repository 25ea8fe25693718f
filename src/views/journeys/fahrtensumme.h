// The kilometres and receipts of the selected journeys, for the info palette.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/listpage.h"

using ReadFahrten = std::function<std::vector<FahrtZeile>(const QList<RowId> &keys, ErrorList &errors)>;
std::unique_ptr<SelectionSum> newFahrtenSumme(const QString &title, const ReadFahrten &read);
