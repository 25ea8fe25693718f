#include "core/session.h"

#include "core/log.h"

Session::Session()
    : checkConnection([](std::shared_ptr<Database> database) { return database; }),
      showErrors([](const ErrorList &errors) { cQJHelper::LogErrorToSystem(errors, LogWarning); }),
      ask([](const Question &) { return Answer::Cancel; })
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
