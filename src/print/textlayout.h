// Texts broken into lines, once for all devices:
//
//     cQJDrawText text;
//     text.SplitLines(u"Auslagen für Verpflegung"_s, width, style, resolution);
//     elements.push_back({QRect(x, y, width, text.preferedHoehe()), style, TextElement{text}});
#pragma once

#include "print/textstyle.h"

#include <QList>

struct TextRun {
    QString text;
    TextStyle style;
};

struct TextPiece : TextRun {
    double left = 0; // from the line's start
};

struct TextLine {
    QList<TextPiece> pieces; // of several styles, or single characters; none in an empty line
    double width = 0;
    double ascent = 0; // from its top to the baseline
    int hoehe = 0;
};

TextLine lineOf(const QList<TextRun> &runs, const Resolution &resolution); // whatever its width

class cQJDrawText {
public:
    QList<TextLine> lines;

    // Appends a text in lines of that width, all lengths in dots. False when the lines became higher than the
    // limit, if there is one: those that fit were taken.
    bool SplitLines(const QList<TextRun> &runs, int width, const Resolution &resolution, int limit = 0);
    bool SplitLines(const QString &text, int width, const TextStyle &style, const Resolution &resolution,
                    int limit = 0)
    {
        return SplitLines(QList{TextRun{text, style}}, width, resolution, limit);
    }

    // Appends a line of single characters that begin at the same distance, as far as they fit. They start at
    // the left, or end at the right if the style says so.
    void SplitCells(const QString &text, int width, int distance, const TextStyle &style,
                    const Resolution &resolution);

    int GetLineY(qsizetype line) const; // its bottom
    int preferedHoehe() const { return GetLineY(lines.size() - 1); }
    int minimumHoehe() const { return GetLineY(qMin(lines.size(), 2) - 1); } // the first two stay together
    qsizetype MaxAusgabeZeilen(int height) const;                            // that fit into it

    // A line that is much shorter than the one before it ends a paragraph.
    bool LeerZeile(qsizetype line) const;
    bool AbsatzEnde(qsizetype line) const;
    bool AbsatzAnfang(qsizetype line) const;

    // Takes away the lines that don't fit the height, but never the last one alone. An empty text when there
    // are none, or none would stay.
    cQJDrawText Teile(int height);

    QString firstLine() const;
    QString toString(int maxHeight) const; // how it begins, and what fits into that height

private:
    bool AddZeile(const TextLine &line, int limit);
};
