#include "content/editors.h"

#include "content/pagewindow.h"
#include "ui/windowdokument.h"

namespace {

QList<iPageWindow *> windowsOf(RowId firma)
{
    QList<iPageWindow *> windows;
    for (cWindowDokument *open : cWindowDokument::windows())
        if (auto *window = dynamic_cast<iPageWindow *>(open);
            window && (firma == 0 || window->GetFirmaID() == firma))
            windows.append(window);
    return windows;
}

} // namespace

std::shared_ptr<cDialogParams> openEditor(Content kind, const Needed &needed, const iQueryContext &context,
                                          RowId id, QWidget *parent, const Dictionary &params)
{
    const int mode = id == 0 ? cDialogParams::New : id > 0 ? cDialogParams::Edit : cDialogParams::Duplicate;
    auto dialog = std::make_shared<cDialogParams>(id, mode);
    dialog->resultButton = cDialogParams::Cancelled;
    dialog->parentReferenz = parent ? parent->window() : nullptr;
    dialog->params = params;
    const RowId firma = needed.firma || !context.IsContextOK() ? needed.firma : context.GetFirmaID();
    const Kind *known = findKind(kind);
    if (known && known->editor && grantAccess(needed.area, firma, needed.right, true) &&
        mayOpen(*known, context, true))
        known->editor({*known, context, dialog});
    return dialog;
}

void changed(RowId firma, Content kind, RowId row, int editMode)
{
    for (iPageWindow *window : windowsOf(firma))
        row ? window->UpdateList(int(kind), row, editMode) : window->UpdateContent(int(kind));
}

void changedEverything(RowId firma)
{
    for (iPageWindow *window : windowsOf(firma))
        window->UpdateAllContent();
}

bool hasEditor(Content content)
{
    const Kind *kind = findKind(content);
    return kind && kind->editor;
}
