// Makes a record of each row of a text file: reads its texts, finds the stored record that it changes, and
// saves it with what it needs besides.
//
//     const auto import = RecordImport::of(context, definition, fields, decimals);
//     if (import->confirm(row, errors)) // before the transaction
//         import->save(row, errors);
#pragma once

#include "business/exchange/textimport.h"
#include "business/masterdata/konto.h"

// What the user should know, and what was created besides, by the area in which it is found. Remarks on the
// records themselves have an empty one.
using ImportNotes = QMap<QString, QStringList>;

class RecordImport {
public:
    static std::unique_ptr<RecordImport> of(const iQueryContext &context, const cImport &definition,
                                            const std::vector<TextFieldName> &fields, Decimals decimals);
    virtual ~RecordImport() = default;

    // Asks what only the user can decide. No transaction waits for him.
    virtual bool confirm(const cImportRow &row, ErrorList &errors);
    virtual bool save(const cImportRow &row, ErrorList &errors);

    const ImportNotes &notes() const { return m_notes; }

    int place(QStringView field) const; // in the rows
    QString text(const cImportRow &row, int place) const { return row.field.value(place); }
    // By the file, or by the user where the file lacks it.
    bool isGiven(const cImportRow &row, int place) const
    {
        return place < m_inFile || !text(row, place).isEmpty();
    }
    bool isGiven(const cImportRow &row, QStringView field) const { return isGiven(row, place(field)); }
    template <class Value>
    auto value(const cImportRow &row, int place, ErrorList &errors) const
    {
        const auto read = Value::read(text(row, place), m_decimals);
        if (!read)
            fail(errors, unreadable(text(row, place), Value::kind));
        return read;
    }

    const iQueryContext &context() const { return m_context; }
    const cImport &definition() const { return m_definition; }

protected:
    RecordImport(const iQueryContext &context, const cImport &definition,
                 const std::vector<TextFieldName> &fields, Decimals decimals);

    bool read(cDatabaseTable &record, const cImportRow &row, ErrorList &errors) const;
    void add(const ImportNotes &notes); // of a row that was saved

private:
    RowId stored(const cDatabaseTable &record, ErrorList &errors) const;
    std::unique_ptr<cDatabaseTable> make(const cImportRow &row, ImportNotes &notes, ErrorList &errors) const;

    const iQueryContext m_context;
    const cImport &m_definition;
    const TextArea &m_area;
    const std::vector<TextFieldName> &m_fields;
    int m_inFile = 0; // so many of them, the first ones
    const Decimals m_decimals;
    std::vector<TextArea::ReadText> m_readers; // for each of the fields
    ImportNotes m_notes;
};

// Where the firm lacks an account of that name for receipts, it gets one.
bool requireKonto(const iQueryContext &context, const QString &name, cKonto::Typ typ, int gruppe,
                  const QString &note, QStringList &created, ErrorList &errors);
