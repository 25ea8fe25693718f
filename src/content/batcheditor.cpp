/*
 * Lets the user tick which fields of a batch change count, and hands only those values on. Derived
 * editors register each box through add(), with its fields, a function that stores the value and
 * sometimes a test that something is chosen. ask() runs the window; accept() stores the values and
 * collects their names in m_taken, which the closing question then lists.
 */
#include "content/batcheditor.h"

#include "core/session.h"
#include "ui/container.h"

BatchEditor::BatchEditor(const QString &settingsName, const QString &title)
    : EditWindow(title),
      m_settingsName(settingsName)
{
}

void BatchEditor::add(bCheckBox &box, const QList<QWidget *> &fields, const QString &name,
                      const std::function<void()> &take, const std::function<bool()> &isChosen)
{
    const auto enable = [&box, fields] {
        for (QWidget *field : fields)
            field->setEnabled(box.isChecked());
    };
    box.NewAction = enable;
    // Run once by hand, so that the fields match their box before its first click.
    enable();
    m_choices.push_back({box, fields, name.isEmpty() ? box.caption() : name, take, isChosen});
}

void BatchEditor::accept()
{
    if (!commit())
        return;
    // Checked before any take() runs: one ticked box without a choice keeps the window open and
    // leaves the values untouched.
    const auto missing = std::ranges::find_if(m_choices, &Choice::isMissing);
    if (missing != m_choices.end()) {
        Session::current().showAlert(u"Bei „%1“ ist nichts ausgewählt!"_s.arg(missing->name));
        return missing->fields.first()->setFocus();
    }
    for (const Choice &choice : m_choices) {
        if (!choice.box.isChecked())
            continue;
        choice.take();
        m_taken += choice.name;
    }
    dismiss();
}

// Each box leads to its fields, however they are placed.
void BatchEditor::orderByKeyboard()
{
    // The chain starts at the first box, so at least one choice must have been added.
    QWidget *last = &m_choices.front().box;
    const auto follow = [&](QWidget &next) {
        setTabOrder(last, &next);
        last = &next;
    };
    for (const Choice &choice : m_choices) {
        follow(choice.box);
        for (QWidget *field : choice.fields) {
            // A container is replaced by its direct children, each of which becomes a tab stop.
            if (!dynamic_cast<cContainerControl *>(field))
                follow(*field);
            else
                for (QWidget *part : field->findChildren<QWidget *>(Qt::FindDirectChildrenOnly))
                    follow(*part);
        }
    }
    follow(PBCancel);
    follow(PBOK);
    m_choices.front().box.setFocus();
}

bool BatchEditor::ask(int records)
{
    SetPropertys(m_settingsName, false);
    orderByKeyboard();
    runModal();
    // Empty after cancelling, and also when OK was pressed with no box ticked.
    if (m_taken.isEmpty())
        return false;
    const Question question{
        .message =
            u"Sie sind im Begriff, die unten angezeigten Felder %1 mit den soeben eingegebenen Daten zu "
            "überschreiben! Möchten Sie die Aktion fertigstellen?"_s.arg(
                records == 1 ? u"des ausgewählten Datensatzes"_s
                             : u"aller %1 ausgewählten Datensätze"_s.arg(records)),
        .explanation = u'(' + m_taken.join(u", "_s) + u')',
        .ok = u"Fertigstellen"_s,
        .icon = Question::Caution};
    // The ticked values are already stored by now, so the caller must go by this answer and not by
    // whether they are set.
    return Session::current().ask(question) == Answer::Ok;
}
