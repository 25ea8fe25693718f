// What a new firm starts with.
#pragma once

#include "core/errors.h"
#include "database/context.h"

// Asks whether the firm wants the master data that come with the program for its country, or those of the
// firm that it is a copy of; then says what remains to be entered. False with the reasons in the errors when
// the takeover failed; a firm that wants nothing is no failure.
bool fillNewFirm(const iQueryContext &firm, RowId original, ErrorList &errors);
