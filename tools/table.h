// Tables that databases are made from: texts with tabs between the columns, whose first line names them.
// Lines that begin with "#" are remarks.
#pragma once

#include "core/dictionary.h"
#include "core/errors.h"

#include <QFile>
#include <vector>

// The cells of each row by the names of their columns. None of the needed ones may be missing.
inline std::vector<Dictionary> readTable(const QString &path, const QStringList &needed = {})
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        throw SystemException(path + u": "_s + file.errorString());
    std::vector<Dictionary> rows;
    QStringList columns;
    for (const QString &line :
         QString::fromUtf8(file.readAll()).remove(u'\r').split(u'\n', Qt::SkipEmptyParts)) {
        const QStringList cells = line.split(u'\t');
        if (line.startsWith(u'#'))
            continue;
        if (columns.isEmpty()) {
            columns = cells;
            continue;
        }
        Dictionary &row = rows.emplace_back();
        for (qsizetype i = 0; i < columns.size(); ++i)
            row.set(columns[i], cells.value(i));
    }
    for (const QString &column : needed) {
        if (!columns.contains(column, Qt::CaseInsensitive))
            throw SystemException(u"%1: The first line names no column \"%2\"."_s.arg(path, column));
    }
    return rows;
}
