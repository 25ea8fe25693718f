#include "content/fahrerfeld.h"

#include "content/editors.h"

cFahrerFeld::cFahrerFeld(const QString &title)
    : PickerField([](const cFahrer &f) { return f.matchcode.isEmpty() ? f.GetFahrerName() : f.matchcode; },
                  title)
{
}

bool cFahrerFeld::edit()
{
    const RowId id = record() ? record()->GetRowID() : 0;
    const auto result = openEditor(::Content::Fahrer, toEdit(Access::Fahrer, id), context, id, this);
    if (result->resultButton != cDialogParams::Ok)
        return false;
    ErrorList errors;
    const auto saved = byId<cFahrer>(context, errors, result->rowID);
    if (saved) {
        setRecord(saved);
        setFocus(); // else Return would open him again
    }
    Session::current().showErrors(errors);
    return saved != nullptr;
}
