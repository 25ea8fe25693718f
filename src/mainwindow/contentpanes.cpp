#include "mainwindow/contentpanes.h"

#include "core/color.h"
#include "ui/longtext.h"

#include <QPainter>

// The firm

cContentCompanyControl::cContentCompanyControl()
{
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    setFocusPolicy(Qt::NoFocus);
    NewActivate = NewDeactivate = [this] { update(); };
}

void cContentCompanyControl::setFirm(const iCurrentFirm &firm)
{
    setCaption(firm.GetName());
    setToolTip(firm.GetName());
    const cColor colour = firm.GetFarbe();
    m_colour = colour.HasValue() ? colour.Value() : QColor();
    update();
}

void cContentCompanyControl::paintEvent(QPaintEvent *)
{
    const QColor plain = m_colour.isValid() ? m_colour : sidebarColour(*this);
    const int brightness = (plain.red() + plain.green() + plain.blue()) / 3;
    QPainter painter(this);
    painter.fillRect(rect(), isDown()       ? mColor::ColorBright(plain, -30)
                             : underMouse() ? mColor::ColorBright(plain, -10)
                                            : plain);
    painter.fillRect(0, height() - 1, width(), 1, palette().color(QPalette::Mid));
    painter.setPen(brightness < 100 ? Qt::white : QColor(0x232629));
    QFont font = this->font();
    font.setWeight(QFont::DemiBold);
    painter.setFont(font);
    const QRect room = rect().adjusted(12, 0, -12, 0);
    painter.drawText(room, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                     elidedText(painter.fontMetrics(), caption(), room.width()));
}

// The line below the page

cContentStatusBar::cContentStatusBar()
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

void cContentStatusBar::SyncPane()
{
    const cContentViewContainer *page = content();
    m_info = page ? page->GetInfoText().simplified() : QString();
    m_status = page ? page->GetStatusText() : QString();
    setToolTip(m_info);
    update();
}

void cContentStatusBar::show(bool info, bool status)
{
    m_showsInfo = info;
    m_showsStatus = status;
    setVisible(info || status);
    update();
}

void cContentStatusBar::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(0, 0, width(), 1, palette().color(QPalette::Mid));
    QRect room = rect().adjusted(12, 1, -12, 0);
    if (m_showsStatus) {
        painter.setPen(palette().color(QPalette::WindowText));
        painter.drawText(room, Qt::AlignVCenter | Qt::AlignRight, m_status);
        room.setRight(room.right() - painter.fontMetrics().horizontalAdvance(m_status) - 24);
    }
    if (m_showsInfo) {
        painter.setPen(palette().color(QPalette::PlaceholderText));
        painter.drawText(room, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                         elidedText(painter.fontMetrics(), m_info, room.width()));
    }
}
