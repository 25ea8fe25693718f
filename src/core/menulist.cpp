#include "core/menulist.h"

#include <stdexcept>

cMenuList::cMenuList(const QStringList &names) : cMenuList(names, QStringList(names.size())) {}

cMenuList::cMenuList(const QStringList &names, const QStringList &tags)
{
    if (names.size() != tags.size())
        return;
    for (qsizetype i = 0; i < names.size(); ++i)
        AddRow(names[i], tags[i]);
}

void cMenuList::AddRow(const QString &name, const QString &tag)
{
    append({name, tag});
}

void cMenuList::AddRow(const QString &name, qint64 tag)
{
    append({name, QString::number(tag)});
}

void cMenuList::AddSeparator()
{
    append({u"-"_s, {}});
}

void cMenuList::InsertRow(qsizetype index, const QString &name, const QString &tag)
{
    insert(index == size() ? index : checked(index), {name, tag});
}

void cMenuList::DeleteRow(qsizetype index)
{
    removeAt(checked(index));
}

QString cMenuList::Name4Tag(QStringView tag, const QString &missing) const
{
    for (const MenuRow &row : *this) {
        if (sameText(row.tag, tag))
            return row.name;
    }
    return missing;
}

Dictionary cMenuList::CreateDictionary() const
{
    Dictionary names;
    for (const MenuRow &row : *this)
        names.set(row.tag, row.name);
    return names;
}

qsizetype cMenuList::checked(qsizetype index) const
{
    if (index < 0 || index >= size())
        throw std::out_of_range("The menu has no such row.");
    return index;
}
