#include "core/log.h"

#include "core/datetime.h"

#include <QDebug>

std::function<void(const QString &)> onDiagnostic;

static QStringList &keptLines()
{
    static QStringList lines;
    return lines;
}

void systemLog(LogLevel level, const QString &message)
{
    if (level == LogWarning)
        qWarning().noquote() << message;
    else
        qInfo().noquote() << message;
}

void diagnostic(const QString &line)
{
    constexpr int most = 5000;
    QStringList &lines = keptLines();
    if (lines.size() >= most)
        lines.remove(0, most / 10);
    lines << mDateTime::GetCurrentTime().toString(u"HH:mm:ss") + u"  "_s + line;
    if (onDiagnostic)
        onDiagnostic(lines.last());
}

QStringList diagnosticLines()
{
    return keptLines();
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
