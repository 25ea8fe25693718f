// The German federal states and the tax numbers that they give out.
#pragma once

#include "core/types.h"

#include <span>

struct cBundesland {
    const char16_t *name;
    int nr; // the official one
    const char16_t *zeichen;
    const char16_t *stNr_Format; // with "#" for each digit
    int stNr_Lenght;             // its digits
    const char16_t *stNr_Prefix = u"11";
    const char16_t *stNr_Postfix = u"57";
    const char16_t *stNr_PostfixLSt = u"63"; // for the tax on wages
};

namespace mLookupAndFormat {

std::span<const cBundesland> bundesland(); // by name

// Empty where it is none of them, as for a canton.
QString LookupBundeslandStNrPrefix(QStringView name);
QString LookupBundeslandStNrPostfix(QStringView name);

} // namespace mLookupAndFormat
