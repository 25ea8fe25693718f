// Bank details as people enter them, completed and checked: from bank code and account number to IBAN and BIC
// and back, for Germany, Austria and Switzerland.
#pragma once

#include "core/errors.h"
#include "rules/rules.h"

struct cSEPAContentValues {
    QString valueBankKontoNr, valueBankBLZ, valueBankIBAN, valueBankBIC, valueBankname;
    bool operator==(const cSEPAContentValues &) const = default;

    // Whose bank codes and account numbers a firm has: those of its country, else of Germany.
    static Country GetSepaLandValues(QStringView land);
};

namespace mSEPAConvert {

QString BuildIban(Country country, const QString &bankCode, const QString &account); // of full length
bool isIban(const QString &text); // of any country, with the right length and check digits

// Adds what follows from the details and the directory of banks, without separators and with leading zeros.
// False: nothing follows, or they contradict each other or are wrong; then they are as they were. What is
// missing or wrong is said in either case.
bool ConvertForSEPA(cSEPAContentValues &details, Country country, ErrorList &errors);

} // namespace mSEPAConvert
