// Which control shows which member of a record. Filling and reading back are one table, so that no field is
// forgotten on one of the two ways, and what the user leaves alone stays exactly as it was stored.
//
//     fields.bind(EFName, &cSteuerSatz::name);
//     fields.bind(EFProzent, &cSteuerSatz::prozent, 100); // the record counts in hundredths
//     fields.bind(PMTyp, &cSteuerSatz::typ);              // the rows of the menu have the values as tags
//     fields.bind(EFPlz, [](cFahrt &f) -> QString & { return f.start.plz; });
#pragma once

#include "core/numbers.h"
#include "persistence/fieldtable.h"
#include "ui/choice.h"
#include "ui/controls.h"
#include "ui/datefield.h"
#include "ui/numberfield.h"
#include "ui/selectcolor.h"
#include "ui/textarea.h"

// A control of another kind brings two such functions with it; see content/pickerfield.h.
// clang-format off
inline QString shownIn(const bTextField &field) { return field.text(); }
inline QString shownIn(const bTextArea &field) { return field.text(); }
inline QString shownIn(const bComboBox &field) { return field.text(); }
inline QString shownIn(const bPopupMenu &menu) { return menu.RowTagAsString(); }
inline bool shownIn(const bCheckBox &box) { return box.isChecked(); }
inline QDate shownIn(const cTextFieldDate &field) { return field.GetDate(); }
inline QTime shownIn(const cTextFieldTime &field) { return field.GetTime(); }
inline double shownIn(const cTextFieldNum &field) { return field.Value(); }
inline cColor shownIn(const cSelectColor &well) { return well.GetColor(); }

inline void showIn(bTextField &field, const QString &text) { field.setText(text); }
inline void showIn(bTextArea &field, const QString &text) { field.setText(text); }
inline void showIn(bComboBox &field, const QString &text) { field.setText(text); }
inline void showIn(bPopupMenu &menu, const QVariant &tag) { menu.SelectItemViaRowTag(tag); }
inline void showIn(bCheckBox &box, bool checked) { box.setChecked(checked); }
inline void showIn(cTextFieldDate &field, QDate day) { field.SetDate(day); }
inline void showIn(cTextFieldTime &field, QTime time) { field.SetTime(time); }
inline void showIn(cTextFieldNum &field, double value) { field.SetValue(value); }
inline void showIn(cSelectColor &well, const cColor &color) { well.SetColor(color); }
// clang-format on

template <class T>
class RecordFields {
public:
    template <class Control, class Member>
    void bind(Control &control, Member member, int factor = 1)
    {
        using Value = std::remove_cvref_t<std::invoke_result_t<Member, T &>>;
        using Shown = decltype(shownIn(control));
        constexpr bool isMenu = std::is_base_of_v<bPopupMenu, Control>;
        constexpr bool isNumber = std::is_base_of_v<cTextFieldNum, Control>;

        const auto shown = std::make_shared<Shown>();
        const auto show = [=, &control](T &record) {
            const Value &value = std::invoke(member, record);
            if constexpr (isMenu)
                showIn(control, Column<Value>::toVariant(value));
            else if constexpr (isNumber)
                showIn(control, double(value) / factor);
            else
                showIn(control, value);
            *shown = shownIn(control);
        };
        const auto take = [=, &control](T &record) {
            const Shown now = shownIn(control);
            if (now == *shown)
                return;
            *shown = now;
            Value &value = std::invoke(member, record);
            if constexpr (isMenu)
                value = Column<Value>::fromVariant(now);
            else if constexpr (isNumber && std::is_integral_v<Value>)
                value = mDouble::DblToInt(now * factor);
            else if constexpr (isNumber)
                value = factor == 1 ? now : roundHalfUp(now * factor);
            else
                value = now;
        };
        m_fields.push_back({show, take});
    }

    void show(std::shared_ptr<T> record)
    {
        m_record = std::move(record);
        for (const Field &field : m_fields)
            field.show(*m_record);
    }
    void take() const // into the record that they show
    {
        for (const Field &field : m_fields)
            field.take(*m_record);
    }

private:
    struct Field {
        std::function<void(T &)> show, take;
    };
    std::vector<Field> m_fields;
    std::shared_ptr<T> m_record;
};
