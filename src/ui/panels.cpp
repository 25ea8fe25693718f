#include "ui/panels.h"

#include <QPainter>

cBackgroundPanel::cBackgroundPanel(Qt::Edges borders, bool filled) : m_borders(borders), m_filled(filled)
{
    setContentsMargins(8, 6, 8, 6);
}

void cBackgroundPanel::paint(QPainter &painter)
{
    const QRectF area = rect();
    if (m_filled)
        painter.fillRect(area, palette().color(QPalette::AlternateBase));
    const QColor line = palette().color(QPalette::Mid);
    if (m_borders & Qt::TopEdge)
        painter.fillRect(QRectF(0, 0, area.width(), 1), line);
    if (m_borders & Qt::LeftEdge)
        painter.fillRect(QRectF(0, 0, 1, area.height()), line);
    if (m_borders & Qt::RightEdge)
        painter.fillRect(QRectF(area.width() - 1, 0, 1, area.height()), line);
    if (m_borders & Qt::BottomEdge)
        painter.fillRect(QRectF(0, area.height() - 1, area.width(), 1), line);
}

cPanelSeparator::cPanelSeparator(const QString &text, Qt::Edges borders)
    : cBackgroundPanel(borders),
      m_text(text)
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

QSize cPanelSeparator::sizeHint() const
{
    return {fontMetrics().horizontalAdvance(m_text) + 20, fontMetrics().height() + 4};
}

void cPanelSeparator::paint(QPainter &painter)
{
    cBackgroundPanel::paint(painter);
    painter.setPen(palette().color(QPalette::WindowText));
    painter.drawText(rect().adjusted(10, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter, m_text);
}
