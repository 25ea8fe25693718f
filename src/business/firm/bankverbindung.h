// How bank details stand on paper and in lists.
#pragma once

#include "core/text.h"

// In groups of four, however long it is.
inline QString groupedIban(const QString &iban)
{
    return mString::SeparatString(iban, u"#### #### #### #### #### #### #### #### ##", u' ').trimmed();
}

inline QString groupedBic(const QString &bic) // of a head office with "XXX"
{
    return mString::SeparatString(bic, u"#### ## ## XXX", u' ');
}
