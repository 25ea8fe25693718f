// Texts are equal, contained and sorted without regard to letter case, everywhere.
#pragma once

#include "core/types.h"

#include <QStringList>

bool sameText(QStringView a, QStringView b);
bool containsText(QStringView text, QStringView part); // an empty part is contained in every text
int compareText(QStringView a, QStringView b);         // as lists are sorted: ä beside a

// A character may take two places of a text.
qsizetype characterCount(QStringView text);
qsizetype placesOf(QStringView text, qsizetype characters); // that so many take at its beginning

namespace mString {

// A list packed into one text: the count, then each item behind its length, six digits each.
// Throws std::length_error for more than 999,999 items or characters of an item.
QString ArrayToCLOB(const QStringList &items);
QStringList CLOBToArray(QStringView packed);

enum Encoding { MacRoman, IsoLatin1, Utf8 };
QByteArray EncodeString(QStringView text, int encoding); // "?" for what the encoding lacks
QString DecodeString(QByteArrayView bytes, int encoding);

bool DeleteControlChars(QString &text);
QString DeleteTextQuotes(const QString &text, QChar quote);
QString SeparatString(QString value, QStringView mask, QChar separator);

} // namespace mString

namespace mStringUtils {

QString ErsetzeAlleZeichen(QString text, QStringView characters, const QString &replacement);
QString Remove(const QString &text, QStringView characters);
QString RemoveDoublettes(const QString &text, QChar character);
// The place outside quotes; -1 when there is none or a quote stays open.
qsizetype InStrQuoted(qsizetype start, QStringView text, QChar quote, QStringView searched);
QStringList SplitQuoted(const QString &text, const QString &delimiter, QChar quote, bool removeQuotes);

} // namespace mStringUtils
