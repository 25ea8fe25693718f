// The kinds of records that text files carry, with their fields; definitions name one in "bereich".
//
//     const TextArea *area = textArea(u"Länder"_s);
//     const auto record = area->create(context);
//     const QString reason = area->reader(u"GueltigAb"_s)(*record, u"1.2.2027"_s, Decimals::AsTheUser);
#pragma once

#include "business/exchange/textfields.h"
#include "core/dictionary.h"

struct cExportBuchung;

struct TextFieldName {
    QString name;
    TextKind kind;
};

struct TextArea {
    using AddLine = std::function<void(QStringList texts)>;

    QString name;
    std::vector<TextFieldName> toWrite, toRead; // in the order in which each direction offers them

    // The rows that can be written, and the chosen fields of some of them, without those that somebody has
    // deleted meanwhile. Not for bookings, which only accounting takes: see bookingFields().
    std::function<QList<RowId>(const iQueryContext &context, const Dictionary &search, ErrorList &errors)>
        find;
    std::function<void(const iQueryContext &context, const QList<RowId> &rows, const QStringList &fields,
                       const AddLine &add, ErrorList &errors)>
        write;

    // A new record of the context's firm, and what takes a text for one of its fields. The answer says why it
    // can't be read; then the record keeps what it had. A field that is part of what several texts make
    // together has no reader.
    using ReadText = std::function<QString(cDatabaseTable &record, const QString &text, Decimals decimals)>;
    std::function<std::unique_ptr<cDatabaseTable>(const iQueryContext &context)> create;
    std::function<ReadText(const QString &field)> reader;

    const std::vector<TextFieldName> &fields(TextDirection direction) const
    {
        return direction == TextDirection::Read ? toRead : toWrite;
    }
};

const std::vector<TextArea> &textAreas();
const TextArea *textArea(QStringView name); // else nothing

const TextFields<cExportBuchung> &bookingFields();

// The chosen fields of records, as the texts of a line.
template <class Record>
class ExportLine {
public:
    ExportLine(const TextFields<Record> &table, const QStringList &fields)
    {
        for (const QString &name : fields)
            for (const TextField<Record> &field : table)
                if (field.isFor(TextDirection::Written) && sameText(field.name, name))
                    m_writers.push_back(field.write);
    }
    QStringList of(const Record &record) const
    {
        QStringList texts;
        texts.reserve(qsizetype(m_writers.size()));
        for (const auto write : m_writers)
            texts << write(record);
        return texts;
    }

private:
    std::vector<QString (*)(const Record &record)> m_writers;
};
