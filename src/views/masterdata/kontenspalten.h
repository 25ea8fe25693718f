// The columns of the chart of accounts. What is entered in a cell goes straight into the account.
#pragma once

#include "business/masterdata/kontoordner.h"
#include "ui/treerows.h"

namespace Kontospalte {
enum { Name, Nummer, Steuersatz, Verfuegbar, System, Bemerkung };
}

bool isLocked(const cKonto &account); // it came with the system, which alone renames and deletes it

using KontoColumns = TableRows<Kontozeile>::Columns;
KontoColumns kontoColumns(const std::function<bool(const Kontoeintrag &)> &mayChange);
