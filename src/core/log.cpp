#include "core/log.h"

#include <QDebug>
#include <QMutex>

namespace {

QMutex keptMutex;
QStringList keptLines;

} // namespace

void systemLog(LogLevel level, const QString &message)
{
    if (level == LogWarning)
        qWarning().noquote() << message;
    else
        qInfo().noquote() << message;
}

void diagnostic(const QString &line)
{
    constexpr int most = 66;
    const QMutexLocker alone(&keptMutex);
    if (keptLines.size() == most)
        keptLines.removeFirst();
    keptLines << line;
}

QStringList diagnosticLines()
{
    const QMutexLocker alone(&keptMutex);
    return keptLines;
}

void cQJHelper::LogErrorToSystem(const ErrorList &errors, LogLevel level)
{
    for (const cErrorLog &error : errors)
        systemLog(level, error.msg);
}

QString mDebugFunctions::crashInfo;

void mDebugFunctions::CrashInfoAddLine(const QString &line)
{
    crashInfo += u'\r' + line;
}
