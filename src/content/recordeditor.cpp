#include "content/recordeditor.h"

#include "core/session.h"

RecordEditorBase::RecordEditorBase(const EditorCall &call, const QString &settingsName)
    : subject(call.kind.noun.theOne()),
      notSaved(subject + u" konnte nicht gesichert werden!"_s),
      m_call(call),
      m_settingsName(settingsName)
{
    const Noun &noun = call.kind.noun;
    const RowId id = call.params->rowID;
    setWindowTitle(id == 0 ? noun.newOne() : noun.one + (id > 0 ? u" bearbeiten"_s : u" duplizieren"_s));
    CBOKundWeiter.NewAction = [this] {
        if (pList)
            pList->SetBoolean(u"AutoNextRecord"_s, CBOKundWeiter.isChecked());
    };
}

void RecordEditorBase::run()
{
    const RowId id = m_call.params->rowID;
    if (!load(id))
        return;
    SetPropertys(m_settingsName, isResizable());
    CBOKundWeiter.setVisible(id == 0 && !CBOKundWeiter.caption().isEmpty());
    CBOKundWeiter.setChecked(pList->GetBoolean(u"AutoNextRecord"_s));
    runModal();
}

bool RecordEditorBase::load(RowId id)
{
    ErrorList errors;
    if (loadRecord(id, errors)) {
        showRecord();
        return true;
    }
    fail(errors,
         subject + (id < 0 ? u" konnte nicht dupliziert werden!"_s : u" konnte nicht geladen werden!"_s));
    Session::current().showErrors(errors);
    return false;
}

void RecordEditorBase::showRecord()
{
    initialized = false;
    GetFields();
    initialized = true;
    focusFirstField();
}

bool RecordEditorBase::save()
{
    SetFields();
    if (!confirmSave())
        return false;
    ErrorList errors;
    const RowId id = saveRecord(errors);
    if (id) {
        m_call.params->rowID = id;
        m_call.params->resultButton = cDialogParams::Ok;
    } else {
        fail(errors, notSaved);
    }
    Session::current().showErrors(errors);
    return id;
}

void RecordEditorBase::accept()
{
    const QPointer<QWidget> field = focusWidget();
    if (!commit())
        return;
    if (!save()) {
        if (field)
            field->setFocus();
        return;
    }
    saved(m_call.params->rowID);
    if (!CBOKundWeiter.isVisible() || !CBOKundWeiter.isChecked())
        return dismiss();
    newRecord();
    if (!load(0))
        dismiss();
}

void RecordEditorBase::saved(RowId id)
{
    const iQueryContext &context = m_call.context; // firms and users have none
    changed(context.IsContextOK() ? context.GetFirmaID() : 0, m_call.kind.content, id,
            m_call.params->editMode);
}
