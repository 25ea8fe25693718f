// Included before every test file, so that a failed comparison shows texts and dates.
#pragma once

#include "../cmake/headers.h"

#include <gmock/gmock.h>

inline void PrintTo(const QString &text, std::ostream *out)
{
    *out << '"' << text.toStdString() << '"';
}

inline void PrintTo(QDate day, std::ostream *out)
{
    *out << day.toString(Qt::ISODate).toStdString();
}

inline void PrintTo(const QDateTime &moment, std::ostream *out)
{
    *out << moment.toString(Qt::ISODate).toStdString();
}
