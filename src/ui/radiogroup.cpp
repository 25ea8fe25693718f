#include "ui/radiogroup.h"

QString RadioGroup::tag() const
{
    for (const Choice &choice : m_choices)
        if (choice.button.isChecked())
            return choice.tag.toString();
    return {};
}

void RadioGroup::select(const QVariant &tag)
{
    for (const Choice &choice : m_choices) {
        if (choice.tag.toString() != tag.toString() && &choice != &m_choices.back())
            continue;
        choice.button.setChecked(true);
        break;
    }
    for (const Choice &choice : m_choices) // Tab leads to the chosen one, as after a click
        choice.button.setFocusPolicy(choice.button.isChecked() ? Qt::StrongFocus : Qt::ClickFocus);
}

QList<QWidget *> RadioGroup::buttons() const
{
    QList<QWidget *> buttons;
    for (const Choice &choice : m_choices)
        buttons += &choice.button;
    return buttons;
}
