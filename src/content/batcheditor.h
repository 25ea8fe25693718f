// Gives several records the same values at once. Beside each field is a box that says whether it counts:
//
//     wLandStapelBearbeiten::wLandStapelBearbeiten(cLandStapelBearbeiten &change)
//         : BatchEditor(u"wLandStapelBearbeiten"_s, u"Mehrere Länder ändern"_s)
//     {
//         offer(CBAktivISOCode, EFISOCode, change.isoCode);
//         offer(CBAktivStatus, RGStatus, change.status, u"Status"_s); // as the question calls it
//         setFields(grid({{CBAktivISOCode, EFISOCode}, {CBAktivStatus, row({RBStatusSet, RBStatusUnset})}}));
//     }
//
//     cLandStapelBearbeiten change; // in the page
//     wLandStapelBearbeiten editor(change);
//     changeSelected(editor, [&](cLand &land, ErrorList &errors) {
//         return land.BatchChange(errors, change);
//     });
#pragma once

#include "content/editwindow.h"
#include "content/recordfields.h"

class BatchEditor : public EditWindow {
public:
    bool ask(); // true: at least one value counts, and the user is sure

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
