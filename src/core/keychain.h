// The desktop's keychain for this user's own passwords. Where there is none they are kept encrypted in a file
// of the support folder.
#pragma once

#include "core/errors.h"

namespace keychain {

QString read(const QString &service, const QString &account); // empty when there is none
bool write(const QString &service, const QString &account, const QString &password, ErrorList &errors);
void remove(const QString &service, const QString &account);

// The user didn't unlock the keychain: it is left alone until the program starts again.
bool isRefused();

} // namespace keychain
