// The Mac Roman encoding of export files, which Qt does not know.
#pragma once

#include <QString>

QByteArray toMacRoman(QStringView text);
QString fromMacRoman(QByteArrayView bytes);
