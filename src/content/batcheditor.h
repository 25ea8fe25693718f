// Gives several records the same values at once. Beside each field is a box that says whether it counts:
//
//     wFahrzeugStapelBearbeiten::wFahrzeugStapelBearbeiten(cFahrzeugStapelBearbeiten &change)
//         : BatchEditor(u"wFahrzeugStapelBearbeiten"_s, u"Mehrere Fahrzeuge ändern"_s)
//     {
//         offer(CBAktivArt, PMArt, change.art);
//         offer(CBAktivTUEV, EFDatumTUEV, change.tuev, u"TÜV"_s); // as the question calls it
//         setFields(grid({{CBAktivArt, PMArt}, {CBAktivTUEV, EFDatumTUEV}}));
//     }
//
//     cFahrzeugStapelBearbeiten change; // in the page
//     wFahrzeugStapelBearbeiten editor(change);
//     changeSelected(editor, [&](cFahrzeug &vehicle, ErrorList &errors) {
//         return vehicle.BatchChange(errors, change);
//     });
#pragma once

#include "content/editwindow.h"
#include "content/recordfields.h"

class BatchEditor : public EditWindow {
public:
    bool ask(int records); // true: at least one value counts, and the user is sure

protected:
    BatchEditor(const QString &settingsName, const QString &title);

    // The value is set when the user has ticked the box.
    template <class Control, class Value>
    void offer(bCheckBox &box, Control &control, std::optional<Value> &value, const QString &name = {})
    {
        const auto take = [&control, &value] { value = valueOf<Value>(control); };
        if constexpr (std::is_same_v<RadioGroup, Control>)
            add(box, control.buttons(), name, take);
        else
            add(box, {&control}, name, take);
    }
    // A record, which has to be chosen then.
    template <class Control, class Record>
    void offer(bCheckBox &box, Control &control, std::shared_ptr<const Record> &value,
               const QString &name = {})
    {
        add(
            box, {&control}, name, [&control, &value] { value = shownIn(control); },
            [&control] { return shownIn(control) != nullptr; });
    }
    // What several controls say together.
    void add(bCheckBox &box, const QList<QWidget *> &fields, const QString &name,
             const std::function<void()> &take, const std::function<bool()> &isChosen = {});

private:
    void accept() override;
    void orderByKeyboard();

    struct Choice {
        bCheckBox &box;
        QList<QWidget *> fields;
        QString name;
        std::function<void()> take;
        std::function<bool()> isChosen;
        bool isMissing() const { return box.isChecked() && isChosen && !isChosen(); }
    };
    const QString m_settingsName;
    std::vector<Choice> m_choices;
    QStringList m_taken;
};
