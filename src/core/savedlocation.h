// A file or folder as settings remember it: it is found again after it was renamed or moved nearby.
#pragma once

#include "core/types.h"

namespace mFileSystem {

QByteArray GetSaveInfo(const QString &path);
QString FromSaveInfo(const QByteArray &saved); // empty when it is gone

// The same as a text for a settings list.
QString GetSaveInfoText(const QString &path);
QString FromSaveInfoText(const QString &text);

} // namespace mFileSystem
