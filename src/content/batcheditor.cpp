#include "content/batcheditor.h"

#include "core/session.h"

BatchEditor::BatchEditor(const QString &settingsName, const QString &title)
    : EditWindow(title),
      m_settingsName(settingsName)
{
}

void BatchEditor::add(bCheckBox &box, const QList<QWidget *> &fields, const QString &name,
                      const std::function<void()> &take)
{
    const auto enable = [&box, fields] {
        for (QWidget *field : fields)
            field->setEnabled(box.isChecked());
    };
    box.NewAction = enable;
    enable();
    m_choices.push_back({box, name.isEmpty() ? box.caption() : name, take});
}

void BatchEditor::accept()
{
    if (!commit())
        return;
    for (const Choice &choice : m_choices) {
        if (!choice.box.isChecked())
            continue;
        choice.take();
        m_taken += choice.name;
    }
    dismiss();
}

bool BatchEditor::ask()
{
    SetPropertys(m_settingsName, false);
    runModal();
    if (m_taken.isEmpty())
        return false;
    Question question;
    question.message =
        u"Sie sind im Begriff, die unten angezeigten Felder aller ausgewählten Datensätze mit den soeben "
        "eingegebenen Daten zu überschreiben! Möchten Sie die Aktion fertigstellen?"_s;
    question.explanation = u'(' + m_taken.join(u", "_s) + u')';
    question.ok = u"Fertigstellen"_s;
    question.icon = Question::Caution;
    return Session::current().ask(question) == Answer::Ok;
}
