#include "content/runoverrows.h"

#include "core/progress.h"
#include "core/session.h"
#include "ui/messages.h"

#include <QSet>

bool runOverRows(const iQueryContext &context, const std::vector<RowId> &rows, const RowsJob &job,
                 const std::function<bool(RowId, ErrorList &)> &work)
{
    if (rows.empty())
        return true;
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

bool confirmDelete(const Noun &noun, int count, const QString &note)
{
    Question question = DeleteConfirm(u"Möchten Sie "_s + noun.selected(count) + u" endgültig löschen?"_s);
    if (!note.isEmpty())
        question.explanation = note;
    return Session::current().ask(question) == Answer::Ok;
}

RowsJob deleteJob(const Noun &noun)
{
    return {noun.many + u" löschen..."_s, u"Noch zu löschende Objekte: "_s,
            u"Ein oder mehrere "_s + noun.many + u" konnten nicht gelöscht werden!"_s};
}
