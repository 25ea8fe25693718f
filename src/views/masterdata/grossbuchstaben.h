// Lets only the letters of a code into a field, and makes them capitals:
//
//     EFISOCode.setValidator(new Grossbuchstaben(2, &EFISOCode));
#pragma once

#include <QValidator>

class Grossbuchstaben : public QValidator {
public:
    Grossbuchstaben(int most, QObject *field) : QValidator(field), m_most(most) {}
    State validate(QString &text, int &) const override
    {
        text = text.toUpper();
        const bool letters =
            std::all_of(text.begin(), text.end(), [](QChar c) { return c >= u'A' && c <= u'Z'; });
        return letters && text.size() <= m_most ? Acceptable : Invalid;
    }

private:
    const int m_most;
};
