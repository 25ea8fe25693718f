#include "ui/buttons.h"

#include "core/userpreferences.h"
#include "ui/style.h"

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
