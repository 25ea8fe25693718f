// A database of an earlier version, as the steps of its conversion change it. What fails is in the errors and
// raises a DatabaseException: nothing of the conversion is kept then.
//
// Steps speak SQL, as records name columns that an old table lacks. Names of tables and columns are the
// program's own.
#pragma once

#include "database/database.h"

#include <functional>

class OldDatabase {
public:
    OldDatabase(Database &database, ErrorList &errors) : m_database(database), m_errors(errors) {}

    void run(const QString &sql, const QVariantList &values = {});
    Rows read(const QString &sql, const QVariantList &values = {});

    // Columns stand as "Datum DATE, Text VARCHAR". Tables and columns that are there stay as they are.
    void addTable(const QString &table, const QString &columns);
    void addColumns(const QString &table, const QString &columns);
    void changeColumns(const QString &table, const QString &columns);  // one without a type goes
    void adoptLayout(const QString &table, const QString &definition); // that of a new database

    void makePlain(); // days without a time, and 1 and 0, in all columns for such values

    // Gives the texts of a column their new form, or fills it from the texts of another one.
    using Form = std::function<QString(const QString &text)>;
    void rewrite(const QString &table, const QString &column, const Form &form, const QString &where = u"1"_s,
                 const QString &from = {});

private:
    void makePlain(const QString &table);
    QStringList definitionsOf(const QString &table);
    Rows columnsOf(const QString &table);
    void store(const QString &table, const QString &column, const QVariantList &changes);
    void rebuild(const QString &table, const QString &definition, const QStringList &kept);
    [[noreturn]] void giveUp();

    Database &m_database;
    ErrorList &m_errors;
};
