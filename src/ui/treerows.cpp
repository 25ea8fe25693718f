#include "ui/treerows.h"

Cell treeNode(const cTreeList &node)
{
    Cell cell(node.itemText);
    cell.icon = node.itemPicture;
    cell.bold = node.itemBold;
    return cell;
}

void OpenNodes::refresh()
{
    m_nodes.clear();
    if (m_root)
        add(*m_root, 0);
}

void OpenNodes::add(const cTreeList &parent, int depth)
{
    for (const auto &child : parent.children()) {
        m_nodes.push_back({child.get(), depth});
        if (child->isExpanded)
            add(*child, depth + 1);
    }
}
