#include "content/runoverrows.h"

#include "core/progress.h"
#include "core/session.h"

#include <QSet>

bool runOverRows(const iQueryContext &context, const std::vector<RowId> &rows, const RowsJob &job,
                 const std::function<bool(RowId, ErrorList &)> &work)
{
    ErrorList all;
    bool done = true;
    const Job display{
        .title = job.title, .statistic = job.statistic, .maximum = qsizetype(rows.size()), .showFrom = 5};
    runWithProgress(display, [&](Progress &progress) {
        QSet<QString> said;
        for (const RowId row : rows) {
            ErrorList errors;
            Transaction transaction(context.GetDB(), errors);
            done &= transaction.isOpen() && work(row, errors) && transaction.commit();
            for (const cErrorLog &error : errors) {
                if (!said.contains(error.msg))
                    all += error;
                said += error.msg;
            }
            if (!progress.step())
                break;
        }
    });
    if (!done)
        fail(all, job.failure);
    if (!all.isEmpty())
        Session::current().showErrors(all);
    return done;
}
