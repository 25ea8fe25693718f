// What stands on a page that a form has made, text by text.
#pragma once

#include "print/document.h"

inline QStringList textsOf(const cQJPrintSeite &page)
{
    QStringList texts;
    for (const cQJPrintArea &area : page.areas)
        for (const cQJPrintElement &element : area.cmd)
            if (const auto *text = std::get_if<TextElement>(&element.content))
                for (const TextLine &line : text->text.lines)
                    for (const TextPiece &piece : line.pieces)
                        texts << piece.text;
    return texts;
}
