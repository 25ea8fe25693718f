#include "ui/messages.h"

#include "core/log.h"
#include "core/settings.h"
#include "database/localfiles.h"
#include "persistence/record.h"
#include "ui/messagedialog.h"
#include "ui/statusinfo.h"

#include <QApplication>
#include <QDesktopServices>
#include <QProcess>
#include <QTimer>
#include <QUrl>

// A reason needs no entry that the record wasn't created. Of many records another one may have failed without
// a reason of its own.
static ErrorList reasonsOf(const ErrorList &errors)
{
    ErrorList reasons;
    for (qsizetype i = 0; i < errors.size(); ++i) {
        if (i == 0 || !cDatabaseTable::isNotCreated(errors[i]) || errors[i].msg == errors[i - 1].msg)
            reasons << errors[i];
    }
    return reasons;
}

// Qt answers that a file opens before the desktop has looked for a program, which then says nothing.
static bool hasProgramForPdf()
{
    QProcess search;
    search.start(u"xdg-mime"_s, {u"query"_s, u"default"_s, u"application/pdf"_s});
    return !search.waitForFinished() || !search.readAll().isEmpty();
}

void useMessageWindows()
{
    Session &session = Session::current();
    session.ask = [](const Question &question) { return cMessageDialog(question).ShowMessage(); };
    session.showErrors = [](const ErrorList &errors) {
        if (errors.isEmpty())
            return;
        WriteErrorEntry(errors);
        wErrorDialog window(reasonsOf(errors));
        mMessageBoxFunctions::MsgBeep();
        window.runModal();
    };
    session.openFile = [](const QString &file) {
        return QDesktopServices::openUrl(QUrl::fromLocalFile(file)) &&
               (!file.endsWith(u".pdf"_s, Qt::CaseInsensitive) || hasProgramForPdf());
    };
    session.newProgress = [] { return std::make_unique<wStatusInfo>(); };
}

void WriteErrorEntry(const ErrorList &errors)
{
    if (localPrefIsKnown() && !localPref().GetBooleanValue(u"SystemLog"_s))
        return;
    for (const cErrorLog &error : errors) {
        const QString code = error.id.isEmpty() ? QString() : u"[%1] "_s.arg(error.id);
        systemLog(LogNotice, code + QString(error.msg).replace(u'\r', u' '));
    }
}

Question DeleteConfirm(const QString &message)
{
    return {.message = message,
            .explanation = u"Diese Aktion kann nicht rückgängig gemacht werden."_s,
            .ok = u"Löschen"_s,
            .icon = Question::Caution};
}

Question SaveConfirm()
{
    return {.message = u"Möchten Sie die Änderungen am Datensatz vor dem Schließen sichern?"_s,
            .explanation = u"Wenn Sie nicht sichern, gehen Ihre Änderungen verloren."_s,
            .ok = u"Sichern"_s,
            .other = u"Nicht sichern"_s,
            .icon = Question::Caution};
}

void showErrorsSoon(const ErrorList &errors)
{
    if (!errors.isEmpty())
        QTimer::singleShot(20, qApp, [errors] { Session::current().showErrors(errors); });
}

void showAlertSoon(const QString &message, int delay)
{
    if (!message.isEmpty())
        QTimer::singleShot(delay, qApp, [message] { Session::current().showAlert(message); });
}

void mMessageBoxFunctions::MsgBeep()
{
    if (Settings::MsgBeep())
        QApplication::beep();
}
