#include "ui/splitter.h"

#include <QPainter>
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
        const auto style = static_cast<const cSplitter *>(splitter())->splitterStyle();
        const int middle = size.width() / 2;
        if (style == cSplitter::Line)
            line(middle, 0, size.height());
        for (const int x : {middle - 2, middle + 1}) {
            if (style >= cSplitter::Handle)
                line(x, size.height() / 2 - 10, 20);
        }
        for (const int x : {0, size.width() - 1}) {
            if (style == cSplitter::HandleEdges)
                line(x, 0, size.height());
        }
    }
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
    setHandleWidth(style >= Handle ? 8 : 1);
    for (int i = 0; i < count(); ++i)
        handle(i)->update();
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
