// A booking as the text export and the accounting suite take it.
#pragma once

#include "core/dictionary.h"
#include "database/context.h"

#include <optional>

struct cExportBuchung {
    RowId firma_id = 0;
    QString datum; // as people write it
    QString gruppe, belegNr, nummernkreis, referenz, reiseNr;
    int gruppeNr = 0;
    QString buchungstext, bemerkung;
    std::optional<int> kontoSoll, kontoHaben;
    double betragFW = 0; // in hundredths; below 0 it keeps its sign, and the accounts change places
    QString waehrungFW;  // empty: that of the firm
    double kurs = 0;
    QString steuersatz, kostenstelle1, kostenstelle2;

    // The texts of an exported line by the names of their fields.
    Dictionary ConvertForExport(const iQueryContext &context) const;
};

namespace mExport {

QString Betrag(double hundredths);
QString Kurs(double rate);

} // namespace mExport
