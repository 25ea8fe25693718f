// A database of an earlier version becomes like a new one, or stays as it is.
#pragma once

#include "core/errors.h"

#include <functional>

namespace mConvertDatabase {

// Answers where the copy of the present database is to lie; nothing when the user cancels.
using ChooseBackup = std::function<QString(const QString &suggested)>;

// Session::business has the version of this program, also after a conversion that the user has agreed to.
bool ValidateSchema_Business(ErrorList &errors, const ChooseBackup &chooseBackup);

// Of Session::business. Without a path a local file is not backed up.
bool Convert_Travel(ErrorList &errors, const QString &backup);

} // namespace mConvertDatabase
