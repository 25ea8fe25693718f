// The print forms that come with the program: how the open database gets them.
#pragma once

#include "core/errors.h"

namespace mConvertDatabase {

// Makes them those of "Template.sdb". Who switched one off finds it switched off, and the users' own forms
// stay.
bool PrintFormUpdate(ErrorList &errors);

} // namespace mConvertDatabase
