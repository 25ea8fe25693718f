// The nodes of a tree as the rows of a list: those below an open node follow it.
//
//     TreeRows rows{{{{.name = u"Kostenstelle / Konto"_s, .width = 320}, treeNode}, …}};
//     cTreeView TVBrowser{rows};
//     rows.setRoot(list.get());
//     TVBrowser.reload();
#pragma once

#include "core/treelist.h"
#include "ui/listbox.h"

Cell treeNode(const cTreeList &node); // its text and picture

class TreeRows : public TableRows<cTreeList> {
public:
    using TableRows::at;
    using TableRows::TableRows;

    void setRoot(cTreeList *root) { m_root = root; } // which isn't a row itself

    std::vector<cListboxColumn> columns() const override; // not sorted, the nodes first
    int size() const override { return int(m_rows.size()); }
    const cTreeList &at(int row) const override { return *m_rows[row].node; }
    RowId id(int row) const override { return at(row).itemID; }
    void refresh() override;

    bool isTree() const override { return true; }
    int depth(int row) const override { return m_rows[row].depth; }
    Fold fold(int row) const override;
    void setOpen(int row, bool open) override;
    bool startsSelected(int row) const override { return at(row).itemSelected; }

private:
    struct Row {
        cTreeList *node;
        int depth;
    };
    void add(const cTreeList &parent, int depth);

    cTreeList *m_root = nullptr;
    std::vector<Row> m_rows;
};

using cTreeView = bListbox;
using bTreeListBrowser = bListbox; // with PrefLoad it keeps the columns that the user chose
