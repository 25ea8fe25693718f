// What a database needs before anybody can log in.
#pragma once

#include "core/errors.h"

namespace mOpenDatabase {

bool InitFirstRun(ErrorList &errors); // the user "Administrator", when there is no "admin"

} // namespace mOpenDatabase
