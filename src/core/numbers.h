// Numbers as texts and back. Everything that is shown, typed or stored goes through here.
#pragma once

#include "core/types.h"

#include <optional>

// Rounds halves away from zero, and takes 1.005 for the half that its decimal form says it is.
double roundHalfUp(double value, int decimals = 0);

// A number by a pattern of up to three sections for positive, negative and zero values: "0" is a digit that
// is always shown, "#" one that is shown where the number has it, "," groups, "." is the decimal separator,
// "-" and "+" are signs, "%" shows hundredths, "\" takes the next character as it is. Only a section for
// negative values can hide their sign.
QString formatNumber(double value, QStringView pattern);

// The number that a text begins with, with the user's separators. A single point or comma is the decimal one
// in every locale, unless it parts thousands as in 1.250. A minus may stand behind it, and a unit. Nothing
// when there is none, or more than one as in 08:30.
std::optional<double> readNumber(QStringView text);

namespace mGlobalFunctions {
QString DecimalSeparator(); // as the user writes numbers
}

namespace mBoolean {
QString ConvertBoolToDBString(bool value);
QString ConvertBoolToString(bool value);
} // namespace mBoolean

namespace mInteger {
QString ConvertIntegerToString(double value, bool emptyForZero = false);
QString RowIDString(RowId id);
} // namespace mInteger

namespace mDouble {
QByteArray ConvertDoubleToBinStr(double value); // eight bytes, the most significant first
QString ConvertDoubleToString(double value);
int DblToInt(double value); // the nearest whole number, kept within 32 bits
} // namespace mDouble

namespace mString {
double ConvertBinStrToDouble(const QByteArray &bytes);
bool ConvertStringToBool(QStringView text);
int iCDbl(QStringView text); // as the user writes numbers
int iVal(QStringView text);  // with a decimal point, whatever the locale
double Val(QStringView text);
bool IsStringNumeric(QStringView text);
bool IsChrNumeric(QChar character);
bool IsAlphaNumeric(QChar character);
} // namespace mString
