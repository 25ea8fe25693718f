#include "ui/splitter.h"

#include <QMouseEvent>
#include <QPainter>
#include <QStyleOption>
#include <algorithm>

namespace {

class Bar : public QSplitterHandle {
public:
    using QSplitterHandle::QSplitterHandle;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter painter(this);
        QSize size = this->size();
        if (orientation() == Qt::Vertical) { // as if it stood upright
            size.transpose();
            painter.setTransform({0, 1, 1, 0, 0, 0});
        }
        const auto line = [&](int x, int top, int height) {
            painter.fillRect(x, top, 1, height, palette().color(QPalette::Mid));
        };
        const auto style = owner().splitterStyle();
        const int middle = size.width() / 2;
        if (style == cSplitter::Line)
            line(middle, 0, size.height());
        for (const int x : {middle - 2, middle + 1}) {
            if (style >= cSplitter::Handle)
                line(x, size.height() / 2 - 10, 20);
        }
        for (const int x : {0, size.width() - 1}) {
            if (isFoldable())
                line(x, 0, size.height());
        }
        if (isFoldable())
            paintArrow(painter);
    }

    void mousePressEvent(QMouseEvent *event) override
    {
        m_pressed = isFoldable() && arrow().contains(event->pos());
        if (!m_pressed)
            QSplitterHandle::mousePressEvent(event);
    }
    void mouseMoveEvent(QMouseEvent *event) override
    {
        if (!m_pressed)
            QSplitterHandle::mouseMoveEvent(event);
    }
    void mouseReleaseEvent(QMouseEvent *event) override
    {
        if (!std::exchange(m_pressed, false))
            QSplitterHandle::mouseReleaseEvent(event);
        else if (arrow().contains(event->pos()))
            owner().fold();
    }

private:
    cSplitter &owner() const { return static_cast<cSplitter &>(*splitter()); }
    bool isFoldable() const { return owner().splitterStyle() == cSplitter::HandleEdges; }
    QRect arrow() const { return {0, 0, width(), 24}; }

    void paintArrow(QPainter &painter)
    {
        QStyleOption option;
        option.initFrom(this);
        option.rect = arrow().adjusted(1, 1, -1, -1);
        style()->drawPrimitive(owner().Position() ? QStyle::PE_IndicatorArrowLeft
                                                  : QStyle::PE_IndicatorArrowRight,
                               &option, &painter, this);
    }

    bool m_pressed = false; // the arrow
};

} // namespace

cSplitter::cSplitter(Qt::Orientation direction) : Controlled(direction)
{
    setHandleWidth(1);
    setChildrenCollapsible(false);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    connect(this, &QSplitter::splitterMoved, this, [this] { NewSplitterMoved(); });
}

QSplitterHandle *cSplitter::createHandle()
{
    return new Bar(orientation(), this);
}

void cSplitter::setAreas(QWidget &before, QWidget &after, bool firstGrows)
{
    for (QWidget *area : {&before, &after}) {
        placeMember(*area);
        addWidget(area);
    }
    setStretchFactor(0, firstGrows);
    setStretchFactor(1, !firstGrows);
}

void cSplitter::setMinimumAreas(int before, int after)
{
    const bool sideBySide = orientation() == Qt::Horizontal;
    const int sizes[] = {before, after};
    for (int i = 0; i < 2; ++i)
        sideBySide ? widget(i)->setMinimumWidth(std::max(0, sizes[i]))
                   : widget(i)->setMinimumHeight(std::max(0, sizes[i]));
}

void cSplitter::SetSplitterStyle(SplitterStyle style)
{
    m_style = style;
    setHandleWidth(style == HandleEdges ? 12 : style == Handle ? 8 : 1);
    for (int i = 0; i < count(); ++i)
        handle(i)->update();
}

void cSplitter::setFoldable()
{
    SetSplitterStyle(HandleEdges);
    setCollapsible(0, true);
    handle(1)->setToolTip(u"Ein- und ausblenden"_s);
}

void cSplitter::fold()
{
    const int position = Position();
    setPosition(position ? 0 : std::max(m_unfolded, 1));
    m_unfolded = position;
}

int cSplitter::Position() const
{
    return sizes().value(0);
}

void cSplitter::setPosition(int position)
{
    const int before = Position();
    const int whole = before + sizes().value(1);
    setSizes({position, std::max(0, whole - position)});
    if (Position() != before)
        NewSplitterMoved();
}

void cSplitter::LivePosition(QPoint moved)
{
    setPosition(Position() + (orientation() == Qt::Horizontal ? moved.x() : moved.y()));
}

cGrip::cGrip(Qt::Orientation movesAlong) : m_direction(movesAlong)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setCursor(movesAlong == Qt::Horizontal ? Qt::SplitHCursor : Qt::SplitVCursor);
}

void cGrip::paint(QPainter &painter)
{
    painter.setPen(palette().color(QPalette::Disabled, QPalette::WindowText));
    painter.translate(QRectF(rect()).center());
    if (m_direction == Qt::Vertical)
        painter.rotate(90);
    for (const int x : {-3, 0, 3})
        painter.drawLine(QPointF(x, -4), QPointF(x, 4));
}

bool cGrip::mouseDown(const Mouse &mouse)
{
    m_last = mouse.onScreen;
    return true;
}

void cGrip::mouseDrag(const Mouse &mouse)
{
    const QPoint moved = mouse.onScreen - std::exchange(m_last, mouse.onScreen);
    if (!moved.isNull())
        NewMouseDragDelta(moved);
}
