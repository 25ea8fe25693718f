#include "ui/buttons.h"

#include "core/settings.h"
#include "ui/style.h"

#include <QStyleOptionButton>

bool keyboardReachesAll()
{
    return Settings::TastaturBedienung();
}

bBevelButton::bBevelButton(const QString &caption) : bPushButton(caption)
{
    setFocusPolicy(keyboardReachesAll() ? Qt::StrongFocus : Qt::ClickFocus);
}

void bBevelButton::SetMenu(const Dictionary &entries)
{
    rows.clear();
    for (const Dictionary::Entry &entry : entries)
        entry.key.startsWith(u'-') ? rows.AddSeparator() : rows.AddRow(entry.key);
}

void bBevelButton::action()
{
    if (rows.isEmpty()) {
        if (!NewMenu || openMenu(*this, NewMenu))
            NewAction();
        return;
    }
    Event<void(QMenu &)> fill;
    fill = [this](QMenu &menu) {
        for (int row = 0; row < rows.size(); ++row)
            rows[row].isSeparator() || rows[row].name.isEmpty()
                ? menu.addSeparator()
                : menu.addAction(plainCaption(rows[row].name), [this, row] { m_chosen = row; });
    };
    const QPointer<bBevelButton> alive(this);
    if (openMenu(*this, fill) && m_chosen >= 0)
        NewAction();
    if (alive)
        m_chosen = -1;
}

void bBevelButton::initStyleOption(QStyleOptionButton *option) const
{
    bPushButton::initStyleOption(option);
    if (hasMenu())
        option->features |= QStyleOptionButton::HasMenu;
}

QSize bBevelButton::sizeHint() const
{
    const QSize wanted = bPushButton::sizeHint();
    if (text().isEmpty())
        return {wanted.height() + (hasMenu() ? 12 : 0), wanted.height()};
    const int arrow = hasMenu() ? style()->pixelMetric(QStyle::PM_MenuButtonIndicator, nullptr, this) : 0;
    return wanted + QSize(arrow, 0);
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
