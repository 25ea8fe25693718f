// What a file is, in a word or two for the lists of attached files.
#pragma once

#include "core/types.h"

QString getDesc(const QString &extension, const QString &missing);
QString GetFileTypeDescription(const QString &path); // empty for a file that is not there
