// A list whose selected row is edited in fields beside it:
//
//     onPlusMinus(LBBrowser, [this] { addRow(); }, [this] { deleteRows(); });
//     setFieldColumns(LBBrowser, rows, {{{{.name = u"Datum"_s, .width = 80}, …}, EFDatum}, …});
#pragma once

#include "ui/listbox.h"

// Delete and Backspace take away, too.
inline void onPlusMinus(bListbox &list, const std::function<void()> &add, const std::function<void()> &remove)
{
    list.NewKeyDown = [=](const Key &key) {
        const bool removes = key == Qt::Key_Backspace || key == Qt::Key_Delete || key.text == u"-";
        if (removes)
            remove();
        else if (key.text == u"+")
            add();
        return removes || key.text == u"+";
    };
}

template <class T>
struct FieldColumn {
    RecordColumn<T> column;
    QWidget &field; // where a double click on its cells leads
};

template <class T>
void setFieldColumns(bListbox &list, TableRows<T> &rows, const std::vector<FieldColumn<T>> &described)
{
    typename TableRows<T>::Columns columns;
    std::vector<QWidget *> fields;
    for (const FieldColumn<T> &one : described) {
        columns.push_back(one.column);
        fields.push_back(&one.field);
    }
    rows.setColumns(std::move(columns));
    list.NewDoubleClick = [&list, fields](const Mouse &) {
        if (const int column = list.currentColumn(); column >= 0)
            fields[column]->setFocus();
    };
}
