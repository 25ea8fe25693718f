// Pages and editors open one another by kind and never include each other. The program fills the registry in
// app/editors.cpp.
#pragma once

#include "content/pages.h"
#include "ui/dialogparams.h"

// Opens its window, modal or not. What was entered stands in the parameters when it has closed.
using Editor =
    std::function<void(const iQueryContext &context, const std::shared_ptr<cDialogParams> &params)>;

void addEditor(Content kind, Editor editor);

// 0 is a new record, a negative identifier a copy. A modal editor has set resultButton and rowID on return.
std::shared_ptr<cDialogParams> openEditor(Content kind, const iQueryContext &context, RowId id,
                                          QWidget *parent, const Dictionary &params = {});

// After a save: every page that shows this kind of records learns of it, in all windows of the firm. Without
// a row it loads everything again; firm 0 stands for all firms.
void changed(RowId firma, Content kind, RowId row = 0, int editMode = cDialogParams::Edit);
void changedEverything(RowId firma);
