// Encodings with one byte for each character, which Qt does not know.
#pragma once

#include <QString>

enum class Codepage { MacRoman, Windows1252 };

QByteArray encode(QStringView text, Codepage page); // "?" for what it lacks
QString decode(QByteArrayView bytes, Codepage page);
