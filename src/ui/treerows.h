// The nodes of a tree as the rows of a list: those below an open node follow it. All nodes below the root are
// of one type, whose members the columns show.
//
//     struct Ordner : cTreeList { using cTreeList::cTreeList; int gruppe = 0; };
//     TreeRows<Ordner> rows{{{{.name = u"Konto"_s, .width = 320}, treeNode},
//                            {{.name = u"Gruppe"_s}, [](const Ordner &node) { return …; }}}};
//     cTreeView TVBrowser{rows};
//     rows.setRoot(list.get());
//     TVBrowser.reload();
#pragma once

#include "core/treelist.h"
#include "ui/listbox.h"

Cell treeNode(const cTreeList &node); // its text and picture

// The nodes that are seen, from top to bottom.
class OpenNodes {
public:
    void setRoot(cTreeList *root) { m_root = root; }
    void refresh();
    int size() const { return int(m_nodes.size()); }
    cTreeList &at(int row) const { return *m_nodes[row].node; }
    int depth(int row) const { return m_nodes[row].depth; }

private:
    struct Node {
        cTreeList *node;
        int depth;
    };
    void add(const cTreeList &parent, int depth);

    cTreeList *m_root = nullptr;
    std::vector<Node> m_nodes;
};

template <std::derived_from<cTreeList> Row>
class TreeRows : public TableRows<Row> {
public:
    using TableRows<Row>::at;
    using TableRows<Row>::TableRows;

    void setRoot(cTreeList *root) { m_nodes.setRoot(root); } // which isn't a row itself

    std::vector<cListboxColumn> columns() const override // not sorted, the nodes first
    {
        std::vector<cListboxColumn> columns = TableRows<Row>::columns();
        for (cListboxColumn &column : columns)
            column.sortDirection = 0;
        if (!columns.empty())
            columns[0].fixed = true;
        return columns;
    }
    int size() const override { return m_nodes.size(); }
    const Row &at(int row) const override { return static_cast<const Row &>(m_nodes.at(row)); }
    RowId id(int row) const override { return at(row).itemID; }
    void refresh() override { m_nodes.refresh(); }

    bool isTree() const override { return true; }
    int depth(int row) const override { return m_nodes.depth(row); }
    ListRows::Fold fold(int row) const override
    {
        const Row &node = at(row);
        if (!node.HasChildren() && !node.isFolder)
            return ListRows::Leaf;
        return node.isExpanded ? ListRows::Open : ListRows::Closed;
    }
    void setOpen(int row, bool open) override
    {
        at(row).isExpanded = open;
        refresh();
    }
    bool startsSelected(int row) const override { return at(row).itemSelected; }

private:
    OpenNodes m_nodes;
};

using cTreeView = bListbox;
using bTreeListBrowser = bListbox; // with PrefLoad it keeps the columns that the user chose
