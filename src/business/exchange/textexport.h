// Writes the records of one kind into a text file, as a definition says. The values of their filter say which
// ones; see persistence/conditions.h.
//
//     cTextExport run(context, definition, {{u"p1Von"_s, von}, {u"p1Bis"_s, bis}});
//     if (const auto result = run.write(path, progress, errors))
//         EFStatus.setText(*result);
//
// One object serves one run. An older file stays as it is until the new one is whole.
#pragma once

#include "business/exchange/export.h"
#include "business/exchange/textareas.h"
#include "business/trips/buchungsliste.h"

class Progress;
class TextFile;

class cTextExport {
public:
    cTextExport(const iQueryContext &context, const cExport &definition, const Dictionary &search)
        : m_context(context),
          m_definition(definition),
          m_search(search)
    {
    }

    bool kontoNotExist(ErrorList &errors) const; // for a booking of one of the trips

    // What the user reads about it; nothing after a failure.
    std::optional<QString> write(const QString &path, Progress &progress, ErrorList &errors);

    // The written bookings of which accounting knew nothing until now, and their trips: all of them, or none.
    bool hasNewBuchungen() const { return !m_written.empty(); }
    bool SetMarkDataBuchungen(ErrorList &errors) const;

private:
    struct Trip {
        RowId id;
        int version;
        RowId reise_id;
        std::vector<cBuchungsliste> buchungen;
    };

    bool writeRecords(const QStringList &fields, TextFile &file, Progress &progress, ErrorList &errors);
    std::optional<bool> isAsWritten(const Trip &trip, ErrorList &errors) const;
    void buchungen(const QList<RowId> &trips, const QStringList &fields, const TextArea::AddLine &add,
                   ErrorList &errors);

    const iQueryContext m_context;
    const cExport m_definition;
    const Dictionary m_search;
    qsizetype m_lines = 0;
    std::vector<Trip> m_written;
};
