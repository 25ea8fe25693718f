// What a new firm starts with.
#pragma once

#include "core/errors.h"
#include "database/context.h"

// Takes over all master data of another firm, then says what remains to be entered. False when the takeover
// failed, with the reasons in the errors, or the user has thought better of it.
bool fillNewFirm(const iQueryContext &firm, const iQueryContext &source, ErrorList &errors);
