#include "views/exchange/importsample.h"

#include "ui/style.h"

#include <algorithm>

void ImportSample::show(TextRows rows)
{
    m_rows = std::move(rows);
    m_columns = std::clamp(int(columnsOf(m_rows)), 1, mostColumns);
}

QString ImportSample::fieldOf(int column) const
{
    const auto found = std::ranges::find(fields, column, &AssignedField::column);
    return found == fields.end() ? QString() : found->name;
}

void ImportSample::assign(int column, const QString &name)
{
    for (AssignedField &field : fields) {
        if (field.name == name)
            field.column = column;
        else if (field.column == column)
            field.column = -1;
    }
}

QStringList ImportSample::freeFields() const
{
    QStringList names;
    for (const AssignedField &field : fields)
        if (field.column < 0)
            names << field.name;
    return names;
}

bool ImportSample::assignByHeadings(const TextRows &headings)
{
    Zuordnung best;
    qsizetype most = 0;
    for (const QStringList &row : headings) {
        Zuordnung named;
        for (const AssignedField &field : fields) {
            const auto found =
                std::ranges::find_if(row, [&](const QString &text) { return isHeadingOf(text, field.name); });
            named.push_back({field.name, found == row.end() ? -1 : int(found - row.begin())});
        }
        const qsizetype count =
            std::ranges::count_if(named, [](const AssignedField &field) { return field.column >= 0; });
        if (count > most) {
            most = count;
            best = std::move(named);
        }
    }
    if (most > 0)
        fields = std::move(best);
    return most > 0;
}

std::vector<cListboxColumn> ImportSample::columns() const
{
    std::vector<cListboxColumn> columns;
    for (int column = 0; column < m_columns; ++column) {
        const QString field = fieldOf(column);
        columns.push_back({.name = m_rows.empty()    ? QString()
                                   : field.isEmpty() ? u"kein Import"_s
                                                     : field,
                           .width = 85,
                           .sortDirection = 0});
    }
    return columns;
}

Cell ImportSample::cell(int row, int column) const
{
    Cell cell = m_rows[row].value(column);
    if (fieldOf(column).isEmpty())
        cell.colour = faintColour();
    return cell;
}
