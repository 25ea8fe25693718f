// A tree with the look of a sidebar: headings that open and close, and rows with an icon and a count.
#pragma once

#include "ui/treerows.h"

class SourceList : public cTreeView {
public:
    explicit SourceList(TreeRows &rows);

    static void setBadge(cTreeList &row, int count);            // a closed heading shows the sum
    static void setStrip(cTreeList &row, const QColor &colour); // at the left edge; none for an invalid one

private:
    void paintRow(QPainter &painter, QRect place, int number) const;

    TreeRows &m_rows;
};
