// Does something to many records, one after the other: each in its own share of a transaction, so that the
// others succeed where one fails. The progress is shown for a longer run, and Escape ends it.
#pragma once

#include "content/noun.h"
#include "core/session.h"
#include "persistence/record.h"

#include <functional>

struct RowsJob {
    QString title;     // u"Reisen löschen..."_s
    QString statistic; // u"Noch zu löschende Objekte: "_s
    QString failure;   // the last entry of the errors, which are shown at the end, each once
    int showFrom = 5;  // so many records are a longer run
};

// Answers whether everything succeeded.
bool runOverRows(const iQueryContext &context, const std::vector<RowId> &rows, const RowsJob &job,
                 const std::function<bool(RowId, ErrorList &)> &work);

// Each record is loaded whole, and the work saves or deletes it.
template <class T, class Work>
bool runOverRecords(const iQueryContext &context, const std::vector<RowId> &rows, const RowsJob &job,
                    Work work)
{
    return runOverRows(context, rows, job, [&](RowId id, ErrorList &errors) {
        T record(context);
        return record.Load(id, errors) && work(record, errors);
    });
}

Question deleteQuestion(const Noun &noun, int count);
Question markQuestion(const Noun &noun, int count, const QString &state); // "exportiert", "nicht gedruckt"
RowsJob deleteJob(const Noun &noun);
RowsJob changeJob(const Noun &noun);
