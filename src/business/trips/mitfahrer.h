// Who rode along on a trip. A trip keeps its passengers in one text column.
#pragma once

#include "persistence/textcolumn.h"

struct cMitfahrer {
    QString name, km;
    QString inland; // of a trip abroad: the part of the kilometres at home; else "-"
    bool operator==(const cMitfahrer &) const = default;
};

template <>
struct Column<QList<cMitfahrer>> : TextColumn<QList<cMitfahrer>> {
    static QString toText(const QList<cMitfahrer> &passengers);
    static QList<cMitfahrer> fromText(const QString &text);
};
