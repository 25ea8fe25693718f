#include "content/editors.h"

#include "content/pagewindow.h"
#include "ui/windowdokument.h"

#include <map>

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

std::map<Content, Editor> &editors()
{
    static std::map<Content, Editor> editors;
    return editors;
}

} // namespace

void addEditor(Content kind, Editor editor)
{
    editors()[kind] = std::move(editor);
}

std::shared_ptr<cDialogParams> openEditor(Content kind, const Needed &needed, const iQueryContext &context,
                                          RowId id, QWidget *parent, const Dictionary &params)
{
    const int mode = id == 0 ? cDialogParams::New : id > 0 ? cDialogParams::Edit : cDialogParams::Duplicate;
    auto dialog = std::make_shared<cDialogParams>(id, mode);
    dialog->resultButton = cDialogParams::Cancelled;
    dialog->parentReferenz = parent ? parent->window() : nullptr;
    dialog->params = params;
    const RowId firma = needed.firma ? needed.firma : context.GetFirmaID();
    const auto editor = editors().find(kind);
    if (editor != editors().end() && grantAccess(needed.area, firma, needed.right, true))
        editor->second(context, dialog);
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
