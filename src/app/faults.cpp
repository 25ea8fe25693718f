#include "app/faults.h"

#include "app/crashreport.h"
#include "core/files.h"
#include "core/log.h"

#include <csignal>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

const QString showFaultOption = u"show-fault"_s;

namespace {

// What is known when the fault comes: nothing may be built any more, for not even the memory is sound.
QByteArray faultFile, faultDatabase, faultArgument;

QString reportOfFault()
{
    return mFileSystem::supportFolder() + u"/Fault.txt"_s;
}

void writeText(int file, const char *text, size_t size)
{
    if (write(file, text, size) < 0)
        _exit(EXIT_FAILURE);
}

// Three texts that end with a zero, and the stack.
void onFault(int signal)
{
    const int file = open(faultFile.constData(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    const char *name = sigabbrev_np(signal);
    writeText(file, name, strlen(name) + 1);
    writeText(file, faultDatabase.constData(), faultDatabase.size() + 1);
    for (const QChar character : std::as_const(mDebugFunctions::crashInfo)) {
        const char letter = character.unicode() < 0x80 ? character.toLatin1() : '?';
        writeText(file, &letter, 1);
    }
    writeText(file, "", 1);
    void *functions[64];
    backtrace_symbols_fd(functions, backtrace(functions, std::size(functions)), file);
    execl("/proc/self/exe", "program", faultArgument.constData(), nullptr);
    _exit(EXIT_FAILURE);
}

} // namespace

void watchForFaults()
{
    faultFile = QFile::encodeName(reportOfFault());
    faultDatabase = databaseLines().toUtf8();
    faultArgument = "--" + showFaultOption.toUtf8();
    void *function;
    backtrace(&function, 1); // loads what it needs later

    static char ownStack[64 * 1024]; // the usual one may be full
    const stack_t stack{.ss_sp = ownStack, .ss_flags = 0, .ss_size = sizeof ownStack};
    sigaltstack(&stack, nullptr);
    struct sigaction action = {};
    action.sa_handler = onFault;
    action.sa_flags = SA_ONSTACK | SA_NODEFER | SA_RESETHAND;
    for (const int signal : {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT})
        sigaction(signal, &action, nullptr);
}

void showFault()
{
    ErrorList errors;
    const QString path = reportOfFault();
    const auto content = mFileSystem::ReadFile(path, errors);
    mFileSystem::DeleteFile(path, errors);
    const QStringList parts = QString::fromUtf8(content.value_or(QByteArray())).split(u'\0');
    if (parts.size() == 4)
        showCrash({u"SIG"_s + parts[0], parts[3].split(u'\n', Qt::SkipEmptyParts), parts[1], parts[2]});
}
