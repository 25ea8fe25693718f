// The pieces of text that the firm keeps, in the menu of a field for notes:
//
//     offerTextbausteine(EFNotiz, context);
#pragma once

#include "database/context.h"
#include "ui/textarea.h"

void offerTextbausteine(bTextArea &field, const iQueryContext &context);
