// By which the clients know their server again.
#pragma once

#include "core/errors.h"

#include <QSslConfiguration>

// Made at the first start; nothing when it can't be read or written.
std::optional<QSslConfiguration> ownCertificate(const QString &folder, ErrorList &errors);
