// The text of a QR code from which banking apps fill in a SEPA credit transfer.
#pragma once

#include "core/types.h"

namespace cQJBezahlCode {

// Empty when a value is missing, too long or can't stand in such a code.
QString CreateGiroCode(const QString &empfaenger, const QString &iban, const QString &bic, double betrag,
                       const QString &referenz, QString verwendungszweck, QString hinweis,
                       const QString &zweckcode);

} // namespace cQJBezahlCode
