// A day is a QDate. A moment is a QDateTime in Qt::UTC that holds the clock on the wall and is never
// converted. "None" is the invalid value; it is written as the empty text.
#pragma once

#include "core/types.h"

#include <QDateTime>

namespace mDateTime {

QDate GetCurrentDate();
QDateTime GetCurrentDateTime();
QTime GetCurrentTime();
QDateTime moment(QDate day, QTime time = QTime(0, 0));
QDateTime timeOnly(QTime time); // as time columns hold it: on 1 January 1904

int CompareWith(QDate day, QDate other); // 1 when it is later, -1 when earlier, 0 also without one of them
bool IsBetween(QDate day, QDate lower, QDate upper);

QString GetSQLDate(QDate day);
QString GetSQLDateTime(const QDateTime &moment);
// The same characters for rows by the thousand; the answer is the place behind them.
constexpr int SQLDateTimeSize = 19;
char *PutSQLDate(char *place, QDate day);
char *PutSQLDateTime(char *place, const QDateTime &moment);

QString GetMonthName(int month);
QString MidDate(QDate day);         // 15.04.2024, in the locale's order
QString AbbreviatedDate(QDate day); // 15. Apr. 2024
QString HumanReadableDate(QDate day);
QString TimeText(QTime time);
QString DateSeparator();
QString TimeSeparator();

// What people type: two-digit years up to 80 belong to this century.
QDate ConvertStringToDate(QStringView text);         // in the locale's order, also with a time behind it
QDateTime ConvertStringToDateTime(QStringView text); // at 00:00 without a time
QDate ParseDateSystem(QStringView text);             // day.month.year
QTime ParseTimeSystem(QStringView text);             // hour:minute:second
QTime ParseTimeEnglish(const QString &text);         // "2:05 PM" or "2:05pm", perhaps with seconds
QDateTime ParseDateTimeString(QStringView text);

void SetDateToMonthBegin(QDate &day);
void SetDateToMonthEnd(QDate &day);

int WeekOfYearEU(QDate day); // the last days of December stay in week 52 or 53

} // namespace mDateTime

namespace mString {
QDate ConvertSQLStringToDate(QStringView text);
QDateTime ConvertSQLStringToDateTime(QStringView text);
} // namespace mString
