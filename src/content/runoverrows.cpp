#include "content/runoverrows.h"

#include "core/progress.h"
#include "ui/messages.h"

#include <QSet>

bool runOverRows(const iQueryContext &context, const std::vector<RowId> &rows, const RowsJob &job,
                 const std::function<bool(RowId, ErrorList &)> &work)
{
    if (rows.empty())
        return true;
    ErrorList all;
    bool done = true;
    const Job display{.title = job.title,
                      .statistic = job.statistic,
                      .maximum = qsizetype(rows.size()),
                      .showFrom = job.showFrom};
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
    Session::current().showErrors(all);
    return done;
}

Question deleteQuestion(const Noun &noun, int count)
{
    return DeleteConfirm(u"Möchten Sie "_s + noun.selected(count) + u" endgültig löschen?"_s);
}

Question markQuestion(const Noun &noun, int count, const QString &state)
{
    return {.message = u"Möchten Sie %1 als %2 markieren?"_s.arg(noun.selected(count), state),
            .ok = u"Markieren"_s,
            .icon = Question::Caution};
}

RowsJob deleteJob(const Noun &noun)
{
    const QString what = noun.quantity == Noun::Numerous ? u"Datensätze"_s : noun.many;
    return {(noun.data.isEmpty() ? noun.many : noun.data) + u" löschen..."_s,
            u"Noch zu löschende Objekte: "_s,
            u"Ein oder mehrere "_s + what + u" konnten nicht gelöscht werden!"_s};
}

RowsJob changeJob(const Noun &noun)
{
    return {noun.many + u" ändern..."_s, u"Noch zu bearbeitende Objekte: "_s,
            u"Ein oder mehrere Datensätze konnten nicht geändert werden!"_s, 3};
}
