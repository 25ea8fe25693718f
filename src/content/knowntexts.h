// Cells of a list whose possible texts are known: they are completed while they are typed, and the arrow in such
// a cell offers them.
//
//     KnownTexts steuersaetze{LBRows, rows,
//                             {.offers = [](int row, int column) { return column == Steuersatz; },
//                              .known = [](int column) { return namesOf(…); }}};
#pragma once

#include "ui/listbox.h"

class KnownTexts {
public:
    struct Source {
        std::function<bool(int row, int column)> offers; // asked for each cell that is painted
        std::function<QStringList(int column)> known;
    };
    KnownTexts(bListbox &list, ListRows &rows, Source source); // takes over the list's events for it

private:
    void complete(int row, int column) const;
    void offer(int row, int column) const;

    bListbox &m_list;
    ListRows &m_rows;
    const Source m_source;
};
