#include "core/menulist.h"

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

QString cMenuList::Name4Tag(QStringView tag, const QString &missing) const
{
    for (const MenuRow &row : *this) {
        if (sameText(row.tag, tag))
            return row.name;
    }
    return missing;
}
