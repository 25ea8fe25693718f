// What comes with the program in "Template.sdb", for a database whose tables are those of today.
#pragma once

#include "core/errors.h"

namespace mConvertDatabase {

// Definitions of text files, and the countries and flat rates of all firms whose trips this edition settles.
// What users have entered or changed stays. Session::templates is open.
bool RenewDelivered(ErrorList &errors);

// Days of older versions don't say how long they were.
bool SetAbwesenheiten(ErrorList &errors);

} // namespace mConvertDatabase
