// Those parts of a text that aren't empty, one behind the other: "Eva Rot, Messe".
#pragma once

#include "core/types.h"

#include <QStringList>

inline QString joinParts(QStringList parts, const QString &separator = u", "_s)
{
    parts.removeAll(QString());
    return parts.join(separator);
}
