// What a file is and how large, in a word or two for the lists of attached files.
#pragma once

#include "core/types.h"

QString getDesc(const QString &extension, const QString &missing);
QString GetFileTypeDescription(const QString &path); // empty for a file that is not there
QString CalculateFileSize(qint64 bytes);             // 1.5 MB
qint64 addFileSize(qint64 sum, qint64 bytes);        // damaged records have absurd ones
