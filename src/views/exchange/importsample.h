// The first rows of a file, as an import definition reads them, and the field that each of its columns
// becomes. A column has one field at most.
#pragma once

#include "business/exchange/textreader.h"
#include "business/exchange/zuordnung.h"
#include "ui/listrows.h"

class ImportSample : public ListRows {
public:
    static constexpr int mostRows = 70, mostColumns = 63;

    Zuordnung fields; // also those of columns that the sample lacks
    void show(TextRows rows);

    QString fieldOf(int column) const;               // empty: none
    void assign(int column, const QString &field);   // whatever they had before
    QStringList freeFields() const;                  // that have no column
    bool assignByHeadings(const TextRows &headings); // by the row that names most; false: none names any

    std::vector<cListboxColumn> columns() const override;
    int size() const override { return int(m_rows.size()); }
    Cell cell(int row, int column) const override;

private:
    TextRows m_rows;
    int m_columns = 1;
};
