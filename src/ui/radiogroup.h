// Radio buttons that show one value together: each has a tag, as the rows of a menu have.
//
//     RadioGroup RGStatus{{RBDienst, cFahrzeug::Dienst}, {RBPrivat, cFahrzeug::Privat}};
#pragma once

#include "ui/controls.h"

#include <QVariant>

class RadioGroup {
public:
    struct Choice {
        bRadioButton &button;
        QVariant tag;
    };
    RadioGroup(std::initializer_list<Choice> choices) : m_choices(choices) {}

    QString tag() const;
    void select(const QVariant &tag); // another one than these chooses the last button
    QList<QWidget *> buttons() const;

private:
    const std::vector<Choice> m_choices;
};
