// What a QVariant of unknown kind means: Qt's own conversions take any text for true and know no German date.
#pragma once

#include "core/types.h"

#include <QDate>
#include <QVariant>

// "True" or "False", digits with a decimal point, the SQL text of a date, #AARRGGBB, a packed list.
QString valueText(const QVariant &value);
bool valueBool(const QVariant &value);
double valueNumber(const QVariant &value);
QDate valueDate(const QVariant &value);

bool isNumber(const QVariant &value);

// Numbers are equal by value, texts without regard to letter case, two missing values always.
bool sameValue(const QVariant &a, const QVariant &b);
