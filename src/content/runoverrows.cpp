#include "content/runoverrows.h"

#include "core/progress.h"
#include "ui/messages.h"

#include <QDeadlineTimer>
#include <QSet>

// Writing the file takes longer than changing a record: it is written for as many as a moment has room for,
// and then others can write, and the user can stop. A record that fails still fails alone.
static bool runForAMoment(Database &database, ErrorList &errors, const Progress &progress,
                          std::vector<RowId>::const_iterator &row, std::vector<RowId>::const_iterator end,
                          const std::function<bool(RowId, ErrorList &)> &work)
{
    const QDeadlineTimer moment(50);
    Transaction together(database, errors);
    bool done = together.isOpen();
    while (together.isOpen() && row != end) {
        Transaction alone(database, errors);
        done &= alone.isOpen() && work(*row++, errors) && alone.commit();
        if (moment.hasExpired() || progress.cancelled())
            break;
    }
    return together.commit() && done;
}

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
        for (auto row = rows.begin(); row != rows.end();) {
            ErrorList errors;
            const auto first = row;
            done &= runForAMoment(context.GetDB(), errors, progress, row, rows.end(), work);
            for (const cErrorLog &error : errors) {
                if (!said.contains(error.msg))
                    all += error;
                said += error.msg;
            }
            if (row == first || !progress.step(row - first))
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
    const QString some = noun.some.isEmpty() ? u"Ein oder mehrere "_s + what : noun.some;
    return {(noun.data.isEmpty() ? noun.many : noun.data) + u" löschen..."_s,
            u"Noch zu löschende Objekte: "_s, some + u" konnten nicht gelöscht werden!"_s};
}

RowsJob changeJob(const Noun &noun)
{
    return {noun.many + u" ändern..."_s, u"Noch zu bearbeitende Objekte: "_s,
            u"Ein oder mehrere Datensätze konnten nicht geändert werden!"_s, 3};
}
