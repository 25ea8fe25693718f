#include "app/desktop.h"

#include "core/openfile.h"
#include "core/programfolders.h"
#include "core/session.h"
#include "core/text.h"
#include "ui/controls.h"

#include <QDesktopServices>
#include <QDir>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>

namespace {

// The first that is installed.
QString programOf(const QStringList &candidates)
{
    for (const QString &name : candidates) {
        if (const QString path = QStandardPaths::findExecutable(name); !path.isEmpty())
            return path;
    }
    return {};
}

const QString &calculator()
{
    static const QString path = programOf(
        {u"gnome-calculator"_s, u"kcalc"_s, u"qalculate-gtk"_s, u"galculator"_s, u"mate-calc"_s, u"xcalc"_s});
    return path;
}

const QString &notes()
{
    static const QString path =
        programOf({u"sticky"_s, u"knotes"_s, u"xpad"_s, u"gnote"_s, u"indicator-stickynotes"_s});
    return path;
}

} // namespace

void openAddress(AppText address)
{
    QDesktopServices::openUrl(QUrl::fromUserInput(mAppDefinesGlobal::GetVersionString(address)));
}

void openWithDesktop(const QString &path)
{
    ErrorList errors;
    if (!openFile(path, errors))
        Session::current().showErrors(errors);
}

void addManuals(QMenu &menu)
{
    const QString folder = manualFolder();
    const QFileInfoList files = folder.isEmpty() ? QFileInfoList() : QDir(folder).entryInfoList(QDir::Files);
    QList<QAction *> news, others;
    for (const QFileInfo &file : files) {
        auto *item = new QAction(plainCaption(file.fileName()), &menu);
        QObject::connect(item, &QAction::triggered, [file] { openWithDesktop(file.filePath()); });
        (containsText(file.fileName(), u"Neu") ? news : others) << item;
    }
    menu.addActions(news);
    if (!news.isEmpty())
        menu.addSeparator();
    menu.addActions(others);
}

bool hasCalculator()
{
    return !calculator().isEmpty();
}

void launchCalculator()
{
    QProcess::startDetached(calculator(), {});
}

bool hasNotes()
{
    return !notes().isEmpty();
}

void launchNotes()
{
    QProcess::startDetached(notes(), {});
}
