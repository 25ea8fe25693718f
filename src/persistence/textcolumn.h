// A type whose values stand as text in their column. It names the two conversions:
//
//     template <>
//     struct Column<cColor> : TextColumn<cColor> {
//         static QString toText(const cColor &color);
//         static cColor fromText(const QString &text);
//     };
#pragma once

#include "persistence/fieldtable.h"

template <typename T>
struct TextColumn {
    static T read(const Statement &row, int column) { return Column<T>::fromText(row.text(column)); }
    static void bind(Statement &statement, int parameter, const T &value)
    {
        statement.bind(parameter, Column<T>::toText(value));
    }
    static QVariant toVariant(const T &value) { return Column<T>::toText(value); }
    static T fromVariant(const QVariant &text) { return Column<T>::fromText(text.toString()); }
};
