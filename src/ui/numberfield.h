// Fields for numbers, kilometres and amounts.
#pragma once

#include "ui/typedfield.h"

extern template class TypedField<double>; // compiled once, in numberfield.cpp

class cTextFieldNum : public TypedField<double> {
public:
    cTextFieldNum();
    ~cTextFieldNum() override;

    Event<void()> NewValueChange; // by the user, when the field is left, or by code
    Event<void()> NewKeyKurs;     // "#" or "'" was typed

    // The text becomes the value when the field is left.
    double Value() const { return value(); }
    void SetValue(double value) { set(value); }
    int ValueInteger() const;
    QString GetFormattedValue() const override;

    QString formatString; // how the value is shown; without one with all its decimals, and nothing for zero
    bool forbidDecimal = false;
    bool forbidMinusSign = false;

protected:
    std::optional<double> read(const QString &typed) const override; // 0 without a digit
    QString refusal() const override { return u"'%1' ist keine Zahl!"_s; }
    bool accepts(const Key &character) override;
    bool keyDown(const Key &key) override;
    QString separator() const override;
    void valueChange() override { NewValueChange(); }
};

class cTextFieldNumAdvanced : public cTextFieldNum {
public:
    cTextFieldNumAdvanced();
};

// Up and Down change the value by 1, Page Up and Page Down by 10, Home and End by 100.
class cTextFieldKilometer : public cTextFieldNumAdvanced {
protected:
    std::optional<double> step(const double &value, int size, int direction) const override;
};

// With the user's setting "KfmBetragserfassung" amounts are typed in cents.
class cTextFieldCurrency : public cTextFieldNum {
public:
    cTextFieldCurrency();
    void SetNkDigits(bool blankZero, int digits); // the decimal places, 0 to 4; -1 for the usual two
    int NkFactor() const;                         // what is typed for an amount of 1
    QString GetFormattedValue() const override;

    Event<bool()> NewGotFocus; // true: the amount stays as it is written, also where it is typed in cents

protected:
    std::optional<double> read(const QString &typed) const override;
    bool accepts(const Key &character) override;
    void gotFocus() override;

private:
    bool m_inCents = false; // as it was wanted when the field got the focus
    int m_digits = 2;
};
