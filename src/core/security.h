// Passwords that stand in the database, where they are of no use without this user's key file. Computers
// that share a database share its keys: one exports them, the others import them.
#pragma once

#include "core/errors.h"

#include <optional>

namespace cSecurity {

std::optional<QString> EncryptAndBase64(const QString &text, ErrorList &errors);

// Nothing when the key is missing. A password that an older version stored in the clear is read as it is.
std::optional<QString> DecryptAndBase64(const QString &stored, ErrorList &errors);

bool ExportKeys(const QString &path, ErrorList &errors);
bool ImportKeys(const QString &path, ErrorList &errors); // the own keys stay valid

} // namespace cSecurity
