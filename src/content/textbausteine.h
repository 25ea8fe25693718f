// The pieces of text that the firm keeps, in the menu of a field for notes:
//
//     EFNotiz.NewConstructContextualMenu = [this](QMenu &menu) { addTextbausteine(menu, EFNotiz, context); };
#pragma once

#include "database/context.h"
#include "ui/textarea.h"

#include <QMenu>

void addTextbausteine(QMenu &menu, bTextArea &field, const iQueryContext &context);
