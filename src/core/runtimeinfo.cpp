#include "core/runtimeinfo.h"

#include "core/files.h"
#include "core/liveobject.h"
#include "core/value.h"

#include <QCoreApplication>
#include <chrono>
#include <malloc.h>

double mDebugFunctions::p_TStart = 0;

void mDebugFunctions::TimerStart()
{
    using Microseconds = std::chrono::duration<double, std::micro>;
    p_TStart = Microseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
}

qint64 mDebugFunctions::MemoryUsed()
{
    const struct mallinfo2 memory = mallinfo2();
    return qint64(memory.uordblks + memory.hblkhd);
}

QString mDebugFunctions::RuntimeInfoFile(int number)
{
    ErrorList notWritable;
    const QString beside = QCoreApplication::applicationDirPath();
    const QString folder =
        mFileSystem::IsFolderWriteble(beside, notWritable) ? beside : mFileSystem::supportFolder();
    return folder + u"/RuntimeInfo"_s + (number > 0 ? QString::number(number) : QString());
}

void mDebugFunctions::WriteRuntimeInfo(int number)
{
    const QList<Living> objects = liveObjects();
    QString text =
        u"Memory used : %1 KB\nObject count: %2\n\nObject-ID   Object-Class            Ref-Count\n"_s
            .arg(valueText(double(MemoryUsed()) / 1024))
            .arg(objects.size());
    for (const Living &object : objects) {
        const QString owners = u"1"_s; // of the few that are shared nobody knows how many
        text += QString::number(object.number).leftJustified(12) + object.className.leftJustified(24) +
                owners.leftJustified(6) + u'\n';
    }
    ErrorList unread;
    mFileSystem::WriteFile(RuntimeInfoFile(number), text.toUtf8(), unread);
}
