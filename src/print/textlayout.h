// Texts broken into lines. Widths come out alike on the screen, on paper and in a PDF, so a text is laid out
// once:
//
//     cQJDrawText text;
//     text.SplitLines(u"Auslagen für Verpflegung"_s, width, style, resolution);
//     ... = text.preferedHoehe();
#pragma once

#include "print/resolution.h"

#include <QColor>
#include <QList>

struct TextStyle {
    enum Alignment { Left = 1, Centre, Right };

    QString textFont = u"Arial"_s;
    QString textFontPDF = u"Arial"_s; // where the other is not installed
    int textSize = 10;                // in points
    QColor textColor = Qt::black;
    bool textBold = false, textItalic = false, textUnderline = false;
    int textAlignment = Left;
    double textLineSpacing = 1;

    bool operator==(const TextStyle &) const = default;
};

// A piece of a line in one style: all of a plain line, a run of a styled one, a character of a row of cells.
struct TextPiece {
    QString text;
    int left = 0; // from the line's start
    int width = 0;
    TextStyle style;
};

struct TextLine {
    QList<TextPiece> pieces; // none: an empty line
    int width = 0;
    int hoehe = 0;
    int ascent = 0; // from the line's top to its baseline
};

class cQJDrawText {
public:
    QList<TextLine> lines;

    // Appends the lines of a text that is as wide as that. False when they are higher than the limit, if
    // there is one: those that fit were taken.
    bool SplitLines(const QString &text, int width, const TextStyle &style, const Resolution &resolution,
                    int limit = 0);

    int preferedHoehe() const;          // of all lines
    int minimumHoehe() const;           // of the first two, which stay together
    int GetLineY(qsizetype line) const; // its bottom

    // Takes away the lines that don't fit the height. None does when the last would stand alone; then the
    // text stays as it is.
    cQJDrawText Teile(int height);
};
