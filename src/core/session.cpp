#include "core/session.h"

#include "core/log.h"
#include "core/progress.h"

Session::Session()
    : quitEmergency([] {}),
      showErrors([](const ErrorList &errors) { cQJHelper::LogErrorToSystem(errors, LogWarning); }),
      ask([](const Question &) { return Answer::Cancel; }),
      openFile([](const QString &) { return false; }),
      newProgress([] { return std::make_unique<Progress>(); })
{
}

Session &Session::current()
{
    static Session session;
    return session;
}

void Session::showError(const QString &message) const
{
    showErrors({cErrorLog(message)});
}

void Session::showAlert(const QString &message, const QString &explanation) const
{
    ask({message, explanation, u"OK"_s, QString()});
}
