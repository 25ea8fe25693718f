#include "mainwindow/pagehistory.h"

#include <algorithm>

// A step along the history moves in it; any other page comes in behind the present one.
void PageHistory::shown(Content page)
{
    const auto is = [&](int place) { return m_pages.value(place, Content::None) == page; };
    m_isAside = page == Content::KeineAuswahl;
    if (m_isAside || is(m_place))
        return;
    if (is(m_place + 1))
        ++m_place;
    else if (m_place > 0 && m_place + 1 < m_pages.size() && is(m_place - 1))
        --m_place;
    else
        m_pages.insert(++m_place, page);
}

// One step back from the empty page leads to the page before it.
int PageHistory::placeAt(int steps) const
{
    return m_place + steps + (m_isAside && steps < 0);
}

Content PageHistory::at(int steps) const
{
    return m_pages.value(placeAt(steps), Content::None);
}

Content PageHistory::go(int steps)
{
    const Content page = at(steps);
    if (page != Content::None)
        m_place = placeAt(steps);
    return page;
}

QList<Content> PageHistory::pages(bool forward) const
{
    QList<Content> list = forward ? m_pages.mid(m_place) : m_pages.first(m_place + 1);
    if (!forward)
        std::reverse(list.begin(), list.end());
    return list;
}
