#include "print/page.h"

static const struct {
    AreaType area;
    QString name;
    QColor color;
} areaKinds[] = {
    {AreaType::Document, u"Document"_s, 0x808080},
    {AreaType::Page, u"Page"_s, 0x808080},
    {AreaType::Background, u"Background"_s, 0x000080},
    {AreaType::Header, u"Header"_s, 0x0080ff},
    {AreaType::Footer, u"Footer"_s, 0x800080},
    {AreaType::GraphicsText, u"GraphicsText"_s, 0x008000},
    {AreaType::TableHeader, u"TableHeader"_s, 0xff8000},
    {AreaType::TableRow, u"TableRow"_s, 0xff0000},
    {AreaType::TableBreak, u"TableBreak"_s, 0x808000},
    {AreaType::TableFooter, u"TableFooter"_s, 0x800000},
};

QString AreaName(AreaType area)
{
    for (const auto &kind : areaKinds)
        if (kind.area == area)
            return kind.name;
    return u"<unbekannt>"_s;
}

QColor AreaColor(AreaType area)
{
    for (const auto &kind : areaKinds)
        if (kind.area == area)
            return kind.color;
    return 0x808080;
}

void cQJPage::BeginArea(AreaType kind)
{
    if (kind <= AreaType::Page)
        currentHeight = 0;
    cQJPage next;
    next.pageNumber = pageNumber;
    next.layoutWidth = layoutWidth;
    next.layoutHeight = layoutHeight;
    next.pageRotateDir = pageRotateDir;
    next.currentHeight = currentHeight;
    next.m_userMindestHoehe = m_userMindestHoehe;
    next.area = kind;
    next.areaTop = kind < AreaType::GraphicsText ? 0 : currentHeight;
    *this = next;
}

void cQJPage::SetRenderingHints(const QString &hint)
{
    if (hint.isEmpty())
        return;
    pageRotateDir = hint == u"RotatePage_CCW"  ? PageRotation::CounterClockwise
                    : hint == u"RotatePage_CW" ? PageRotation::Clockwise
                                               : PageRotation::None;
}

bool cQJPage::setUserMindestHoehe(int height)
{
    if (height >= areaHeight)
        return false;
    m_userMindestHoehe = height;
    return true;
}

int cQJPage::GetMinHoehe(int available) const
{
    return areaAutoSize ? qBound(0, available, areaCurrentHeight) : areaHeight;
}

int cQJPage::areaAusgabeHoehe() const
{
    if (!areaAutoSize)
        return areaHeight;
    return m_ausgabeHoehe > 0 ? m_ausgabeHoehe : areaCurrentHeight;
}
