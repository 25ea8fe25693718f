// A stop on the way of a journey or trip. Records keep theirs in one text column.
#pragma once

#include "persistence/fieldtable.h"

struct cZwischenziel {
    QString plz, ort, strasse, notiz;
    bool operator==(const cZwischenziel &) const = default;

    static QString GetZwischenziel(const QList<cZwischenziel> &stops);
    static QList<cZwischenziel> SetZwischenziel(const QString &text);
};

template <>
struct Column<QList<cZwischenziel>> {
    using Stops = QList<cZwischenziel>;
    static Stops read(const Statement &row, int column)
    {
        return cZwischenziel::SetZwischenziel(row.text(column));
    }
    static void bind(Statement &statement, int parameter, const Stops &stops)
    {
        statement.bind(parameter, cZwischenziel::GetZwischenziel(stops));
    }
    static QVariant toVariant(const Stops &stops) { return cZwischenziel::GetZwischenziel(stops); }
    static Stops fromVariant(const QVariant &text) { return cZwischenziel::SetZwischenziel(text.toString()); }
};
