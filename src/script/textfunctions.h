// What the text functions of the script language do. A character may take two places of a QString; positions
// count characters from 1. Letter case plays no part in a search.
#pragma once

#include "core/types.h"

#include <QDateTime>

namespace textfunctions {

enum Overlap { Apart, Overlapping };

int codeOf(const QString &text); // of the first character; 0 when there is none
QString character(int code);     // empty for a code that is none

QString middle(const QString &text, qint64 start, qint64 count); // from 0; what is before the text counts
QString lastCharacters(const QString &text, qint64 count);
QString trimmedStart(const QString &text);
QString trimmedEnd(const QString &text);
QString capitalised(const QString &text); // Every Word

qsizetype countOf(const QString &text, const QString &search, Overlap overlap);
qsizetype positionOf(const QString &text, const QString &search, qint64 start, qint64 occurrence);
QString field(const QString &text, const QString &separator, qint64 index);
QString replaced(const QString &text, const QString &search, const QString &replacement, qsizetype times);

int compareExactly(const QString &a, const QString &b); // -1, 0 or 1; letter case decides last
QDateTime readDate(const QString &text);                // now, when the text holds no date

} // namespace textfunctions
