// Texts one behind the other.
#pragma once

#include "core/types.h"

#include <QStringList>

// Those that aren't empty: "Eva Rot, Messe".
inline QString joinParts(QStringList parts, const QString &separator = u", "_s)
{
    parts.removeAll(QString());
    return parts.join(separator);
}

// So many names that a message can still be read: "Rot, Blau und 12 weitere".
inline QString joinSome(const QStringList &names)
{
    constexpr qsizetype most = 10;
    const QString some = names.mid(0, most).join(u", "_s);
    return names.size() <= most ? some
                                : u"%1 und %2 weitere"_s.arg(some, QString::number(names.size() - most));
}
