// Cells of a list whose possible texts are known: they are completed while they are typed, and the arrow in
// such a cell offers them.
//
//     KnownTexts steuersaetze{LBRows, rows,
//                             {.offers = [](int row, int column) { return column == Steuersatz; },
//                              .known = [](int column) { return namesOf(…); }}};
#pragma once

#include "ui/listbox.h"

class KnownTexts {
public:
    static constexpr int arrowWidth = 16;

    struct Source {
        std::function<bool(int row, int column)> offers; // asked for each cell that is painted
        std::function<QStringList(int column)> known;
        std::function<void(int row)> opens = {}; // the menu of a cell in this row
        std::function<void(int row, int column, const QString &text)> chosen =
            {}; // else it's put into the cell
    };
    KnownTexts(bListbox &list, ListRows &rows, Source source); // takes over the list's events for it

    void fill(QMenu &menu, int row, int column) const;

private:
    void complete(int row, int column) const;
    void offer(int row, int column) const;

    bListbox &m_list;
    ListRows &m_rows;
    const Source m_source;
};
