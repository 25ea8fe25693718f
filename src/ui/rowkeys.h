// A list whose selected row is edited in fields beside it:
//
//     onPlusMinus(LBBrowser, [this] { addRow(); }, [this] { deleteRows(); });
//     leadToFields(LBBrowser, {&EFDatum, &EFBetrag}); // one for each column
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

// A double click leads to the field of the column that was clicked.
inline void leadToFields(bListbox &list, const std::vector<QWidget *> &fields)
{
    list.NewDoubleClick = [&list, fields](const Mouse &) {
        const int column = list.currentColumn();
        if (column >= 0 && column < int(fields.size()))
            fields[column]->setFocus();
    };
}
