// Rows for a menu or a list of choices: what the user reads and the tag by which the code knows it.
#pragma once

#include "core/dictionary.h"

#include <QList>

struct MenuRow {
    QString name;
    QString tag;
    bool isSeparator() const { return name == u"-"_s && tag.isEmpty(); }
    bool operator==(const MenuRow &) const = default;
};

// A place outside the list throws std::out_of_range and changes nothing.
class cMenuList : public QList<MenuRow> {
public:
    using QList::QList;
    explicit cMenuList(const QStringList &names);
    cMenuList(const QStringList &names, const QStringList &tags); // empty when one is longer

    void AddRow(const QString &name, const QString &tag = {});
    void AddRow(const QString &name, qint64 tag);
    void AddSeparator();
    void InsertRow(qsizetype index, const QString &name, const QString &tag = {});
    void DeleteRow(qsizetype index);

    MenuRow &operator[](qsizetype index) { return begin()[checked(index)]; }
    const MenuRow &operator[](qsizetype index) const { return begin()[checked(index)]; }

    QString Name4Tag(QStringView tag, const QString &missing = {}) const;
    Dictionary CreateDictionary() const; // the names by their tags; of equal tags the last one

private:
    qsizetype checked(qsizetype index) const;
};
