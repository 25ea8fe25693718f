#include "content/recordeditor.h"

#include "core/session.h"

RecordEditorBase::RecordEditorBase(const EditorCall &call, const QString &settingsName, const Noun &noun)
    : notSaved(noun.theOne() + u" konnte nicht gesichert werden!"_s),
      m_call(call),
      m_settingsName(settingsName),
      m_noun(noun)
{
    const RowId id = call.params->rowID;
    setWindowTitle(id == 0 ? noun.newOne() : noun.one + (id > 0 ? u" bearbeiten"_s : u" duplizieren"_s));
    PBCancel.setCancel(true);
    PBOK.setDefault(true);
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] { accept(); };
}

void RecordEditorBase::setFields(const Item &fields)
{
    setFields(fields, row({stretch(), PBCancel, PBOK}));
}

void RecordEditorBase::setFields(const Item &fields, const Item &buttons)
{
    setLayout(column({fill(fields), separator(), buttons}));
    layout()->setSizeConstraint(QLayout::SetFixedSize);
}

void RecordEditorBase::run()
{
    ErrorList errors;
    const RowId id = m_call.params->rowID;
    if (!loadRecord(id, errors)) {
        fail(errors, m_noun.theOne() + (id < 0 ? u" konnte nicht dupliziert werden!"_s
                                               : u" konnte nicht geladen werden!"_s));
        Session::current().showErrors(errors);
        return;
    }
    showRecord();
    SetPropertys(m_settingsName, false);
    runModal();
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
    ErrorList errors;
    if (const RowId id = saveRecord(errors)) {
        m_call.params->rowID = id;
        m_call.params->resultButton = cDialogParams::Ok;
        return true;
    }
    fail(errors, notSaved);
    Session::current().showErrors(errors);
    return false;
}

void RecordEditorBase::accept()
{
    const QPointer<QWidget> field = focusWidget();
    if (!commit())
        return;
    if (save()) {
        saved(m_call.params->rowID);
        dismiss();
    } else if (field) {
        field->setFocus();
    }
}

void RecordEditorBase::saved(RowId id)
{
    changed(m_call.context.GetFirmaID(), m_call.kind, id, m_call.params->editMode);
}
