// Rows for a menu or a list of choices: what the user reads and the tag by which the code knows it.
#pragma once

#include "core/text.h"

#include <QList>

struct MenuRow {
    QString name;
    QString tag;
    bool isSeparator() const { return name == u"-"_s && tag.isEmpty(); }
    bool operator==(const MenuRow &) const = default;
};

class cMenuList : public QList<MenuRow> {
public:
    using QList::QList;

    void AddRow(const QString &name, const QString &tag = {});
    void AddRow(const QString &name, qint64 tag);
    void AddSeparator();
    QString Name4Tag(QStringView tag, const QString &missing = {}) const;
};
