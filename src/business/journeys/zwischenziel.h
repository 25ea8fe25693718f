// A stop on the way of a journey or trip. Records keep theirs in one text column.
#pragma once

#include "persistence/textcolumn.h"

struct cZwischenziel {
    QString plz, ort, strasse, notiz;
    bool operator==(const cZwischenziel &) const = default;

    static QString GetZwischenziel(const QList<cZwischenziel> &stops);
    static QList<cZwischenziel> SetZwischenziel(const QString &text);
    static QString GetZwischenzieleForInfo(const QList<cZwischenziel> &stops); // the places
};

template <>
struct Column<QList<cZwischenziel>> : TextColumn<QList<cZwischenziel>> {
    using Stops = QList<cZwischenziel>;
    static QString toText(const Stops &stops) { return cZwischenziel::GetZwischenziel(stops); }
    static Stops fromText(const QString &text) { return cZwischenziel::SetZwischenziel(text); }
};
