// Pages and editors open one another by kind and never include each other; see content/kinds.h.
#pragma once

#include "content/kinds.h"
#include "ui/dialogparams.h"

struct EditorCall {
    const Kind &kind;
    iQueryContext context;
    std::shared_ptr<cDialogParams> params; // rowID: 0 is a new record, a negative identifier a copy
};

// What the user must be allowed to do; else he learns so, and nothing opens.
struct Needed {
    Access area; // Access::Frei where the caller's own window is the right
    Right right;
    RowId firma = 0; // else that of the context
};
constexpr Needed toEdit(Access area, RowId id, RowId firma = 0)
{
    return {area, id > 0 ? Right::Aendern : Right::Neu, firma};
}

// Opens the editor's window, modal or not. What was entered stands in the answer when it has closed: a modal
// editor has set resultButton and rowID.
std::shared_ptr<cDialogParams> openEditor(Content kind, const Needed &needed, const iQueryContext &context,
                                          RowId id, QWidget *parent, const Dictionary &params = {});

bool hasEditor(Content kind); // what isn't built yet isn't offered

// After a save: every page that shows this kind of records learns of it, in all windows of the firm. Without
// a row it loads everything again; firm 0 stands for all firms.
void changed(RowId firma, Content kind, RowId row = 0, int editMode = cDialogParams::Edit);
void changedEverything(RowId firma);
