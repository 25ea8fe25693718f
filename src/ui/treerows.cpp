#include "ui/treerows.h"

Cell treeNode(const cTreeList &node)
{
    Cell cell(node.itemText);
    cell.icon = node.itemPicture;
    cell.bold = node.itemBold;
    return cell;
}

std::vector<cListboxColumn> TreeRows::columns() const
{
    std::vector<cListboxColumn> columns = TableRows::columns();
    for (cListboxColumn &column : columns)
        column.sortDirection = 0;
    if (!columns.empty())
        columns[0].fixed = true;
    return columns;
}

void TreeRows::refresh()
{
    m_rows.clear();
    if (m_root)
        add(*m_root, 0);
}

void TreeRows::add(const cTreeList &parent, int depth)
{
    for (const auto &child : parent.children()) {
        m_rows.push_back({child.get(), depth});
        if (child->isExpanded)
            add(*child, depth + 1);
    }
}

ListRows::Fold TreeRows::fold(int row) const
{
    const cTreeList &node = at(row);
    if (!node.HasChildren() && !node.isFolder)
        return Leaf;
    return node.isExpanded ? Open : Closed;
}

void TreeRows::setOpen(int row, bool open)
{
    at(row).isExpanded = open;
    refresh();
}
