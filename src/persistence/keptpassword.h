// A password that the user may keep in the keychain, so that it stands in its field the next time.
#pragma once

#include "core/types.h"

QString keptPassword(const QString &account);

// After it was typed and is right: asks, unless it is kept already or the user never wants it for this
// account.
void offerToKeepPassword(const QString &account, const QString &password);
