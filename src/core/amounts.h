// Amounts, percentages and marks as lists show them. Amounts are in units of the currency, not in hundredths.
#pragma once

#include "core/types.h"

namespace mLookupAndFormat {

// How the sign is shown, as the setting "BetragsFormat" has it. Any other number: in front and without
// groups.
enum Betragsformat {
    SollHaben,     // 12.50S and 12.50H
    ZeichenHinten, // 12.50+ and 12.50-
    ZeichenVorn,   // 12.50 and -12.50
    SollHabenFern, // 12.50 S and 12.50 H
};

QString FormatBetrag(double amount); // as the user wants it
QString FormatBetrag(double amount, int format, bool emptyZero = false);
QString FormatBetragGanzzahl(double amount, int format, bool emptyZero = false);
// The sections of a pattern for positive and negative numbers, with their digits as "###,##0.0".
QString BetragsMuster(int format, const QString &digits);

QString DezimalFormatString(int decimals, bool emptyZero); // a pattern for up to eight decimals
QString FormatProzentPositiv(double value, int decimals);  // up to two, without the sign
inline QString FormatBooleanForList(bool flag)
{
    return flag ? u"x"_s : QString();
}

} // namespace mLookupAndFormat
