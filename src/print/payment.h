// The text of a QR code from which banking apps fill in a SEPA credit transfer.
#pragma once

#include "core/types.h"

namespace cQJBezahlCode {

// Empty, with the reason, when a value is missing, too long or can't stand in such a code. IBAN and BIC may
// be written in groups.
QString CreateGiroCode(const QString &empfaenger, const QString &iban, const QString &bic, double betrag,
                       const QString &referenz, QString verwendungszweck, QString hinweis,
                       const QString &zweckcode, QString *reason = nullptr);

} // namespace cQJBezahlCode
