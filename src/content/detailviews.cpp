#include "content/detailviews.h"

#include <QTableView>

static const QString lastView = u"LastView"_s;

DetailViews::DetailViews(const QString &settingsName) : m_buttons(new QHBoxLayout)
{
    SetPropertys(settingsName);
    QFont large = LHeader.font();
    large.setPointSizeF(large.pointSizeF() * 1.2);
    LHeader.setFont(large);
    LHeader.setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred); // a long purpose widens no window
    setLayout(
        flush(column({row({space(4), ::fill(LHeader), Item(m_buttons), PMArt, space(4)}), ::fill(m_pages)})));
    QPalette plain = m_pages.palette(); // without stripes
    plain.setColor(QPalette::AlternateBase, plain.color(QPalette::Base));
    m_pages.setPalette(plain);
    PMArt.setEnabled(false);
    m_pages.setEnabled(false);
    PMArt.NewChangeReal = [this] {
        pList->SetString(lastView, shown());
        m_pages.setCurrentIndex(PMArt.ListIndex());
        fill();
    };
}

void DetailViews::add(const DetailView &view)
{
    m_views.push_back(view);
    PMArt.AddRow(view.caption, view.tag);
    m_pages.addPage(column({::fill(view.page)}));
}

void DetailViews::addButton(QWidget &button)
{
    placeMember(button);
    m_buttons->addWidget(&button);
}

void DetailViews::restore()
{
    PMArt.SelectItemViaRowTag(pList->GetString(lastView), m_views.front().tag);
}

void DetailViews::show(const QString &header, RowId record)
{
    m_record = record;
    LHeader.setText(header);
    LHeader.setToolTip(header);
    PMArt.setEnabled(record != 0);
    m_pages.setEnabled(record != 0);
    fill();
}

// Also without a record, which empties the view. The rows of another one are read from the top; who looks at
// the same one stays where he is, whatever others write.
void DetailViews::fill()
{
    const int place = PMArt.ListIndex();
    if (place < 0)
        return;
    DetailView &view = m_views[place];
    view.fill();
    if (std::exchange(view.record, m_record) == m_record)
        return;
    for (QTableView *list : m_pages.widget(place)->findChildren<QTableView *>()) {
        list->clearSelection();
        list->scrollToTop();
    }
}
