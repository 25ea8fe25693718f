// The columns of a list page or a picker, in short.
#pragma once

#include "ui/listbox.h"

template <class T>
struct ListColumn {
    QString name;
    ColumnWidth width;
    std::function<Cell(const T &)> cell;
    Align alignment = Align::Left;
    bool isOptional = false; // the user may add it
    bool resizable = true;
};

// The first column carries the identifiers of the rows and is never seen.
template <class T>
std::unique_ptr<ListRows> describedRows(const std::vector<ListColumn<T>> &described,
                                        const std::function<void(const T &, Cell &)> &style = {})
{
    typename RecordRows<T>::Columns columns(described.size() + 1);
    columns[0].column.name = u"ID"_s;
    for (size_t i = 0; i < described.size(); ++i) {
        const ListColumn<T> &column = described[i];
        columns[i + 1] = {{.name = column.name,
                           .width = column.width,
                           .maxWidth = u"80%"_s,
                           .alignment = column.alignment,
                           .userResizable = column.resizable,
                           .defaultColumn = !column.isOptional},
                          column.cell};
    }
    auto *rows = new RecordRows<T>(std::move(columns));
    rows->style = style;
    return std::unique_ptr<ListRows>(rows);
}
