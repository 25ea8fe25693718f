#include "content/detaillist.h"

#include <QHeaderView>

std::vector<cListboxColumn> DetailRows::columns() const
{
    std::vector<cListboxColumn> columns;
    const auto share = [this](int percent) { return QString::number(percent / pairs) + u'%'; };
    for (int pair = 0; pair < pairs; ++pair) {
        columns.push_back(
            {.width = share(45), .alignment = Align::Right, .userResizable = false, .defaultColumn = true});
        columns.push_back({.width = share(54), .userResizable = false, .defaultColumn = true});
    }
    return columns;
}

int DetailRows::size() const
{
    if (pairs < 3)
        return (int(details.size()) + pairs - 1) / pairs;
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
    LBDetail.setAccessibleName(u"Details"_s);
    LBDetail.horizontalHeader()->hide();
    LBDetail.setFrameShape(QFrame::NoFrame);
    LBDetail.sortable = false;
    LBDetail.gridLines = false;
    LBDetail.missing = u"Nichts ausgewählt"_s;
    QPalette plain = LBDetail.palette();
    plain.setColor(QPalette::AlternateBase, plain.color(QPalette::Base));
    LBDetail.setPalette(plain);
    setLayout(flush(column({fill(LBDetail)})));
}

void DetailList::show(std::vector<Detail> details)
{
    std::erase_if(details, [](const Detail &detail) { return detail.value.isEmpty(); });
    rows.details = std::move(details);
    LBDetail.reload();
    LBDetail.SelectNone();
}

void DetailList::resizeEvent(QResizeEvent *event)
{
    cContainerControl::resizeEvent(event);
    const int pairs = std::clamp(width() / (fontMetrics().averageCharWidth() * 45), 1, 3);
    if (std::exchange(rows.pairs, pairs) == pairs)
        return;
    LBDetail.reloadColumns();
    LBDetail.SelectNone();
}
