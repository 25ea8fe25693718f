#include "app/crashreport.h"

#include "core/appdefines.h"
#include "core/datetime.h"
#include "core/liveobject.h"
#include "core/log.h"
#include "core/session.h"
#include "database/opendatabase.h"
#include "database/server.h"
#include "ui/crashlog.h"

#include <QFileInfo>
#include <QRegularExpression>
#include <QSysInfo>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>

namespace {

constexpr int deepestThrow = 64;

struct ThrowStack {
    void *functions[deepestThrow];
    int size = 0;
};
thread_local ThrowStack lastThrow;

// "./tollwick(_ZN7cWindow7dismissEv+0x1f) [0x55d0]" is "tollwick: cWindow::dismiss()+0x1f".
QString readableFunction(const QString &symbol)
{
    static const QRegularExpression parts(u"([^/]*)\\((\\w*)(\\+0x\\w+)\\)"_s);
    const auto found = parts.match(symbol);
    return found.hasMatch() ? found.captured(1) + u": "_s + demangled(qUtf8Printable(found.captured(2))) +
                                  found.captured(3)
                            : symbol;
}

QStringList symbolsOf(const ThrowStack &stack)
{
    const std::unique_ptr<char *, decltype(&std::free)> symbols(
        backtrace_symbols(stack.functions, stack.size), &std::free);
    QStringList result;
    for (int i = 1; symbols && i < stack.size; ++i) // without __cxa_throw itself
        result << QString::fromUtf8(symbols.get()[i]);
    return result;
}

} // namespace

// Every exception passes here on its way, while it is still known where it comes from. The runtime's own name for
// this has parameters that compilers disagree about.
extern "C" [[noreturn]] void noteThrow(void *exception, void *type, void (*destroy)(void *)) __asm__("__cxa_throw");
void noteThrow(void *exception, void *type, void (*destroy)(void *))
{
    using Throw = void (*)(void *, void *, void (*)(void *));
    static const auto original = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    lastThrow.size = backtrace(lastThrow.functions, deepestThrow);
    original(exception, type, destroy);
    __builtin_unreachable();
}

QString databaseLines()
{
    const auto *server = dynamic_cast<const CubeSQLServer *>(Session::current().business.get());
    if (!server) {
        const QString file = mOpenDatabase::databaseFile();
        return u"DatafilePath  : "_s + (file.isEmpty() ? u"N/A"_s : file);
    }
    const cCubeSQLServerConnection &connection = server->connection();
    const QString lines = u"DB-Connection : "_s + connection.GetShortConnectionStringWithDB();
    if (connection.serverVersion.isEmpty())
        return lines;
    return lines + u"\ncubeSQLVersion: "_s + connection.serverVersion + u"\nLast Reconnect: "_s +
           mDateTime::GetSQLDateTime(server->lastReconnect);
}

QString crashReport(const Crash &crash)
{
    const qint64 memory = sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGE_SIZE) / 1024 / 1024;
    const QString program = QFileInfo(u"/proc/self/exe"_s).symLinkTarget();
    QStringList report{
        u"Date/Time : "_s + mDateTime::GetSQLDateTime(mDateTime::GetCurrentDateTime()) + u' ',
        u"System    : "_s + QSysInfo::prettyProductName(),
        u"RAM       : %1 MB"_s.arg(memory),
        u"AppName   : "_s + mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear) + u' ' +
            mAppDefinesGlobal::GetVersionString(AppText::Product),
        u"AppVersion: "_s + QCoreApplication::applicationVersion(),
        u"AppPath   : "_s + (program.isEmpty() ? u"NIL"_s : program),
        crash.database,
        {},
        u"Break on:"_s,
        crash.cause,
        {},
        u"Stack:"_s,
    };
    for (qsizetype i = 0; i < crash.stack.size(); ++i) {
        report << u"%1  %2"_s.arg(crash.stack.size() - 1 - i, 3, 10, QChar(u'0'))
                      .arg(readableFunction(crash.stack[i]));
    }
    if (!crash.notes.isEmpty())
        report << QString() << QString() << u"Additional Information:"_s
               << QString(crash.notes).replace(u'\r', u'\n');
    return report.join(u'\n');
}

void showCrash(const Crash &crash)
{
    wCrashLog(crashReport(crash), mAppDefinesGlobal::GetVersionString(AppText::SupportMail)).runModal();
}

bool reportException()
{
    const Crash crash{demangled(abi::__cxa_current_exception_type()->name()), symbolsOf(lastThrow),
                      databaseLines(), mDebugFunctions::crashInfo};
    if (std::exchange(Session::current().emergencyExit, true)) {
        systemLog(LogWarning, u"[app.UnhandledException] :: "_s + crashReport(crash));
        return false;
    }
    showCrash(crash);
    return true;
}
