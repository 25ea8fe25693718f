// Fields for a day and for a time of day, typed in short: 0103, 010324, 1.3. or 930.
#pragma once

#include "ui/typedfield.h"

#include <QDate>

extern template class TypedField<QDate>; // compiled once, in datefield.cpp

template <typename Value>
class MomentField : public TypedField<Value> {
public:
    Event<void()> NewDateChange; // not when the user empties the field, which NewLostFocus tells

protected:
    void valueChange() override { NewDateChange(); }
    void settle() override { this->text().isEmpty() ? this->setQuietly({}) : TypedField<Value>::settle(); }
};

// Up and Down change the day, Page Up and Page Down the week, Home and End the month.
class cTextFieldDate : public MomentField<QDate> {
public:
    cTextFieldDate();
    ~cTextFieldDate() override;
    // The text becomes the value when the field is left. What is no date brings the last one back and says
    // so.
    QDate GetDate() const { return value(); }
    void SetDate(QDate day) { set(day); }
    void ProcessText2Date(); // as if the field were left
    QString GetFormattedValue() const override;

    const cTextFieldDate *beginning = nullptr; // of the period that this day ends; see typedDay

    enum Format { Medium, Long, Abbreviated }; // 15.04.2024, 15. April 2024, 15. Apr. 2024
    Format dateFormat = Medium;

protected:
    QDate read(const QString &typed) const override;
    void settle() override;
    bool accepts(const Key &character) override;
    QString separator() const override;
    std::optional<QDate> step(const QDate &day, int size, int direction) const override;

private:
    QDate dayOf(const QString &typed) const;
};

// Up and Down change the minute, Page Up and Page Down ten of them, Home and End the hour.
class cTextFieldTime : public MomentField<QTime> {
public:
    cTextFieldTime();
    ~cTextFieldTime() override;
    QTime GetTime() const { return value(); }
    void SetTime(QTime time) { set(time); }
    QString GetFormattedValue() const override;

    bool endsDay = false; // 24:00 is the last minute of the day; else it is its beginning

protected:
    QTime read(const QString &typed) const override;
    bool accepts(const Key &character) override;
    QString separator() const override;
    std::optional<QTime> step(const QTime &time, int size, int direction) const override;
};
