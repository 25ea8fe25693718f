#include "content/detaillist.h"

#include <QHeaderView>

std::vector<cListboxColumn> DetailRows::columns() const
{
    std::vector<cListboxColumn> columns;
    for (int pair = 0; pair < 3; ++pair) {
        columns.push_back(
            {.width = u"15%"_s, .alignment = Align::Right, .userResizable = false, .defaultColumn = true});
        columns.push_back({.width = u"18%"_s, .userResizable = false, .defaultColumn = true});
    }
    return columns;
}

int DetailRows::size() const
{
    const int last = int(details.size()) - 1;
    return last < 0 ? 0 : last < 3 ? 1 : qRound(last / 3.) + 1;
}

Cell DetailRows::cell(int row, int column) const
{
    const size_t place = size_t(column / 2 * size() + row);
    if (place >= details.size())
        return {};
    return column % 2 ? details[place].value : details[place].caption;
}

DetailList::DetailList()
{
    LBDetail.horizontalHeader()->hide();
    LBDetail.setFrameShape(QFrame::NoFrame);
    LBDetail.sortable = false;
    LBDetail.gridLines = false;
    QPalette plain = LBDetail.palette();
    plain.setColor(QPalette::AlternateBase, plain.color(QPalette::Base));
    LBDetail.setPalette(plain);
    setLayout(column({fill(LBDetail)}));
    layout()->setContentsMargins({});
}

void DetailList::show(std::vector<Detail> details)
{
    std::erase_if(details, [](const Detail &detail) { return detail.value.isEmpty(); });
    rows.details = std::move(details);
    LBDetail.reload();
    LBDetail.SelectNone();
}
