// A day as people type it in short: 1, 0103, 010324, 1.3. or 1.3.24. Digits alone take the month and the year
// that they lack from the day before, or from today. None when it is no day.
//
// What ends a period takes the year that brings it nearest to the beginning: in January, 29.12. is last
// December when the period begins there.
#pragma once

#include "core/types.h"

#include <QDate>

QDate typedDay(const QString &typed, QDate before = {}, QDate beginning = {});
