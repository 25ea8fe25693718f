// A field that stands for a record, which only a picker puts there: typing, Down or the button opens it, with
// what was typed as the text to search for.
//
//     PickerField<cFahrer> EFFahrer{&cFahrer::matchcode, u"Auswahl Fahrer(in)"_s};
//     bind(EFFahrer, &cFahrt::fahrer);
//     CVBEditFahrer.NewAction = [this] { if (EFFahrer.editRecord()) driverChosen(); };
#pragma once

#include "content/pickers.h"
#include "core/settings.h"
#include "persistence/reference.h"
#include "ui/textfield.h"

#include <QAction>
#include <QTimer>

class PickerFieldBase : public bTextField {
public:
    Event<void()> NewPicked; // by the user, also when the field is empty now

    // The user's setting that lets typing open the picker; without one it always does.
    const Setting<bool> *openSetting = nullptr;

    void setHelp(const QString &help) { m_button->setToolTip(help); } // of the button that opens it

    void open() { open(false); }

protected:
    PickerFieldBase();

    virtual bool choose() = 0; // false: nothing was chosen
    virtual void forget() = 0;
    virtual QString written() const = 0; // what the record is called

    QString searched; // in the picker, at last

    bool keyDown(const Key &key) override;
    void lostFocus() override;
    void insertText(const QString &text) override;

private:
    void open(bool isTyping);
    void openForTyped();

    QTimer m_open; // when what was typed stands in the field
    QAction *const m_button;
};

template <class T>
class PickerField : public PickerFieldBase {
public:
    explicit PickerField(std::function<QString(const T &)> name, const QString &title = {})
        : m_name(std::move(name)),
          m_title(title)
    {
    }

    const std::shared_ptr<const T> &record() const { return m_record; } // none: the field is empty
    void setRecord(const std::shared_ptr<const T> &record)
    {
        m_record = record;
        setText(written());
    }

    // The record, or a new one when the field is empty. False: nothing was saved.
    bool editRecord()
    {
        const RowId id = m_record ? m_record->GetRowID() : 0;
        const auto saved = chosenRecord<T>(context, editRow(typeid(T), context, id, this));
        if (saved) {
            setRecord(saved);
            setFocus(); // else Return would open it again
        }
        return saved != nullptr;
    }

    iQueryContext context;
    Dictionary params; // for the picker

protected:
    // Nobody writes on the name of a record: who clicks there and types looks for another one.
    bool keyDown(const Key &key) override
    {
        if (m_record && key.isCharacter() && !hasSelectedText() && text() == written())
            selectAll();
        return PickerFieldBase::keyDown(key);
    }

private:
    bool choose() override
    {
        const auto picked = pick<T>({context, this, text(), m_title, params, &searched});
        if (picked)
            setRecord(picked);
        return picked != nullptr;
    }
    void forget() override { m_record = nullptr; }
    QString written() const override { return m_record ? m_name(*m_record) : QString(); }

    const std::function<QString(const T &)> m_name;
    const QString m_title;
    std::shared_ptr<const T> m_record;
};

template <class T>
std::shared_ptr<const T> shownIn(const PickerField<T> &field)
{
    return field.record();
}
template <class T>
void showIn(PickerField<T> &field, const std::shared_ptr<const T> &record)
{
    field.setRecord(record);
}
template <class T, class Key>
void showIn(PickerField<T> &field, const Reference<T, Key> &record)
{
    field.setRecord(record.find(field.context));
}

// A text of its own, for which a record can be chosen that fills in the fields around it. What is typed
// stays.
//
//     ProposalField<cReiseVorlage> EFVorlage;
//     EFVorlage.NewChosen = [this](const cReiseVorlage &template) { … };
template <class T>
class ProposalField : public PickerFieldBase {
public:
    Event<void(const T &)> NewChosen;

    iQueryContext context;
    Dictionary params; // for the picker

private:
    bool choose() override
    {
        const auto picked = pick<T>({context, this, text(), {}, params, &searched});
        if (picked)
            NewChosen(*picked);
        return picked != nullptr;
    }
    void forget() override {}
    QString written() const override { return text(); }
};
