#include "ui/buttons.h"

#include "core/userpreferences.h"
#include "ui/style.h"

#include <QPainter>
#include <QStyleOptionButton>

bool keyboardReachesAll()
{
    return pListUser()->GetBoolean(u"TastaturBedienung"_s, false);
}

bBevelButton::bBevelButton(const QString &caption) : bPushButton(caption)
{
    setFocusPolicy(keyboardReachesAll() ? Qt::StrongFocus : Qt::ClickFocus);
}

void bBevelButton::action()
{
    if (NewMenu)
        openMenu(*this, NewMenu);
}

void bBevelButton::initStyleOption(QStyleOptionButton *option) const
{
    bPushButton::initStyleOption(option);
    if (NewMenu)
        option->features |= QStyleOptionButton::HasMenu;
}

QSize bBevelButton::sizeHint() const
{
    const QSize wanted = bPushButton::sizeHint();
    if (!text().isEmpty())
        return wanted;
    return {wanted.height() + (NewMenu ? 12 : 0), wanted.height()};
}

namespace {

struct SmallIcon {
    QString name, toolTip;
};

const SmallIcon &smallIcon(cPSCanvasButton::Icon icon)
{
    static const SmallIcon icons[] = {{u"edit-delete"_s, u"Löschen"_s},
                                      {u"list-add"_s, u"Hinzufügen"_s},
                                      {u"configure"_s, u"Aktionen"_s},
                                      {u"edit-copy"_s, u"Duplizieren"_s}};
    return icons[icon - 1];
}

} // namespace

cPSCanvasButton::cPSCanvasButton(Icon icon) : cPSCanvasButton(smallIcon(icon).name, smallIcon(icon).toolTip)
{
}

cPSCanvasButton::cPSCanvasButton(const QString &iconName, const QString &toolTip)
{
    setIcon(::icon(iconName));
    setToolTip(toolTip);
    setAccessibleName(toolTip);
}

void cPSCanvasButton::setValue(bool value)
{
    if (value == isChecked())
        return;
    setChecked(value);
    if (isEnabled())
        NewAction();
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
