// Reads RTF: text whose letters differ in font, size, style and colour, as word processors write it.
#pragma once

#include "print/textlayout.h"

// The runs keep the font and size of the base, so that they suit the page around them: those from 14 points
// on are larger, those up to 8 smaller than it. A base without a font leaves them theirs. Damaged text, or
// one that is no RTF, is a single run in the base's style.
QList<TextRun> readRichText(const QString &source, const TextStyle &base);
