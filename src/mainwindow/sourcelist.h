// A tree with the look of a sidebar: headings that open and close, and rows with an icon and a count.
#pragma once

#include "ui/treerows.h"

struct SourceRow : cTreeList {
    using cTreeList::cTreeList;
    int badge = 0; // a closed heading shows the sum
    QColor strip;  // at the left edge; none for an invalid one
};

class SourceList : public cTreeView {
public:
    explicit SourceList(TreeRows<SourceRow> &rows);

private:
    void paintRow(QPainter &painter, QRect place, int number) const;

    TreeRows<SourceRow> &m_rows;
};
