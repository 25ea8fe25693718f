// What a form prints: values of the firm and of the document, and tables that it shows row by row. The form
// knows each value by its name.
//
//     static const FormFields<cFahrzeug> fields = {
//         {u"FZ_Kennzeichen"_s, &cFahrzeug::kennzeichen},
//         {u"FZ_TUEV"_s, &cFahrzeug::tuev},
//         {u"FZ_Alter"_s, [](const cFahrzeug &vehicle) { return ageOf(vehicle); }},
//     };
//     cFormData data(context, cQJMetaData(u"Fahrzeugliste"_s, u"Fahrzeugliste drucken"_s));
//     data.SetTableData(u"Fahrzeugliste"_s, fields, vehicles);
//     data.SetDocumentValue(u"Mit_Filter"_s, true);
#pragma once

#include "core/dictionary.h"
#include "database/context.h"
#include "print/metadata.h"
#include "script/namedvalues.h"

#include <functional>
#include <ranges>
#include <vector>

namespace mPrint {
QDateTime GetEmptyDate(); // how forms see a date that is missing: DateToNumber(FZ_TUEV) = 0
}

// A number, a text, a day, a moment, yes or no, or a colour.
class FormValue : public ScriptValue {
public:
    using ScriptValue::ScriptValue;
    FormValue(QDate day);
    FormValue(const QDateTime &moment);
};

template <typename T>
struct FormField {
    QString name;
    std::function<FormValue(const T &)> value; // or a member of T
};

template <typename T>
using FormFields = std::vector<FormField<T>>;

// For rows that are such a record and more: its fields, to which theirs are added.
template <typename Row, typename T>
FormFields<Row> fieldsFor(const FormFields<T> &fields)
{
    FormFields<Row> result;
    for (const FormField<T> &field : fields)
        result.push_back({field.name, field.value});
    return result;
}

struct cFormDataTable {
    using Row = std::vector<ScriptValue>;

    QString Name;
    Dictionary columns; // the places of their values in a row
    std::vector<Row> rows;
};

class cFormData {
public:
    explicit cFormData(const iQueryContext &context, const cQJMetaData &metaData = {});

    cQJMetaData metaData;

    void SetDocumentValue(const QString &name, const FormValue &value) { documentData.define(name, value); }
    ScriptValue LookUpDocumentValue(const QString &name, const FormValue &missing) const;

    template <typename T>
    void SetDocumentData(const FormFields<T> &fields, const T &record)
    {
        for (const FormField<T> &field : fields)
            SetDocumentValue(field.name, field.value(record));
    }

    // False for a table without rows, which forms don't see: HasTable("Fahrzeugliste")
    template <typename T, std::ranges::input_range Records>
    bool SetTableData(const QString &name, const FormFields<T> &fields, const Records &records)
    {
        cFormDataTable table{.Name = name};
        for (const FormField<T> &field : fields)
            table.columns.set(field.name, table.columns.size());
        for (const T &record : records) {
            cFormDataTable::Row &row = table.rows.emplace_back();
            row.reserve(fields.size());
            for (const FormField<T> &field : fields)
                row.push_back(field.value(record));
        }
        if (table.rows.empty())
            return false;
        tableData.push_back(std::move(table));
        return true;
    }

    const cFormDataTable *Table(const QString &name) const; // the first of that name, or none

    // For menus: "Firma_Name (text)". The document's names come first, "--" divides them from the firm's.
    QStringList GetListGlobalData() const;
    QStringList GetListTableData(const QString &table) const;

    NamedValues firmData, documentData;
    std::vector<cFormDataTable> tableData;
};
