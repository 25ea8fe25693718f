// Which control shows which member of a record. Filling and reading back are one table, so that no field is
// forgotten on one of the two ways, and what the user leaves alone stays exactly as it was stored.
//
//     fields.bind(EFName, &cSteuerSatz::name);
//     fields.bind(EFProzent, &cSteuerSatz::prozent, 100); // the record counts in hundredths
//     fields.bind(PMTyp, &cSteuerSatz::typ);              // the rows of the menu have the values as tags
//     fields.bind(RGStatus, &cFahrzeug::status);          // as radio buttons have them
//     fields.bind(EFPlz, [](cFahrt &f) -> QString & { return f.start.plz; });
#pragma once

#include "core/numbers.h"
#include "persistence/fieldtable.h"
#include "ui/choice.h"
#include "ui/controls.h"
#include "ui/datefield.h"
#include "ui/numberfield.h"
#include "ui/radiogroup.h"
#include "ui/selectcolor.h"
#include "ui/textarea.h"

// A control of another kind brings two such functions with it; see content/pickerfield.h.
// clang-format off
inline QString shownIn(const bTextField &field) { return field.text(); }
inline QString shownIn(const bTextArea &field) { return field.text(); }
inline QString shownIn(const bComboBox &field) { return field.text(); }
inline QString shownIn(const bPopupMenu &menu) { return menu.RowTagAsString(); }
inline QString shownIn(const RadioGroup &buttons) { return buttons.tag(); }
inline bool shownIn(const bCheckBox &box) { return box.isChecked(); }
inline QDate shownIn(const cTextFieldDate &field) { return field.GetDate(); }
inline QTime shownIn(const cTextFieldTime &field) { return field.GetTime(); }
inline double shownIn(const cTextFieldNum &field) { return field.Value(); }
inline cColor shownIn(const cSelectColor &well) { return well.GetColor(); }

inline void showIn(bTextField &field, const QString &text) { field.setText(text); }
inline void showIn(bTextArea &field, const QString &text) { field.setText(text); }
inline void showIn(bComboBox &field, const QString &text) { field.setText(text); }
inline void showIn(bPopupMenu &menu, const QVariant &tag) { menu.SelectItemViaRowTag(tag); }
inline void showIn(RadioGroup &buttons, const QVariant &tag) { buttons.select(tag); }
inline void showIn(bCheckBox &box, bool checked) { box.setChecked(checked); }
inline void showIn(cTextFieldDate &field, QDate day) { field.SetDate(day); }
inline void showIn(cTextFieldTime &field, QTime time) { field.SetTime(time); }
inline void showIn(cTextFieldNum &field, double value) { field.SetValue(value); }
inline void showIn(cSelectColor &well, const cColor &color) { well.SetColor(color); }
// clang-format on

template <class Control>
constexpr bool hasTags = std::is_base_of_v<bPopupMenu, Control> || std::is_same_v<RadioGroup, Control>;

// What a control shows as a value that is kept; the record counts a number in other units.
template <class Value, class Control>
Value valueOf(const Control &control, int factor = 1)
{
    const auto shown = shownIn(control);
    if constexpr (hasTags<Control>)
        return Column<Value>::fromVariant(shown);
    else if constexpr (std::is_base_of_v<cTextFieldNum, Control> && std::is_integral_v<Value>)
        return Value(mDouble::DblToInt(shown * factor));
    else if constexpr (std::is_base_of_v<cTextFieldNum, Control>)
        return factor == 1 ? shown : roundHalfUp(shown * factor);
    else
        return shown;
}

template <class T>
class RecordFields {
public:
    template <class Control, class Member>
    void bind(Control &control, Member member, int factor = 1)
    {
        using Value = std::remove_cvref_t<std::invoke_result_t<Member, T &>>;
        const auto shown = std::make_shared<decltype(shownIn(control))>();
        const auto show = [=, &control](T &record) {
            const Value &value = std::invoke(member, record);
            if constexpr (hasTags<Control>)
                showIn(control, Column<Value>::toVariant(value));
            else if constexpr (std::is_base_of_v<cTextFieldNum, Control>)
                showIn(control, double(value) / factor);
            else
                showIn(control, value);
            *shown = shownIn(control);
        };
        const auto take = [=, this, &control](T &record) {
            if (shownIn(control) == *shown)
                return;
            if (&record == m_record.get())
                *shown = shownIn(control);
            std::invoke(member, record) = valueOf<Value>(control, factor);
        };
        m_fields.push_back({show, take});
    }

    void show(std::shared_ptr<T> record)
    {
        m_record = std::move(record);
        for (const Field &field : m_fields)
            field.show(*m_record);
    }
    void take() const { take(*m_record); } // into the record that they show …
    void take(T &record) const             // … or into a copy of it, which says what it would be
    {
        for (const Field &field : m_fields)
            field.take(record);
    }

private:
    struct Field {
        std::function<void(T &)> show, take;
    };
    std::vector<Field> m_fields;
    std::shared_ptr<T> m_record;
};
