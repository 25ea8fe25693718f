// The fixed variables of print forms: of the firm, the program, and the user who prints.
#pragma once

#include "core/dictionary.h"
#include "database/context.h"

Dictionary GetFirmData(const iQueryContext &context); // empty without a firm

namespace mPrint {
QString GetFormatBetrag(bool emptyZero); // the pattern for amounts, as the user wants them
}
