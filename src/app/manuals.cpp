#include "app/manuals.h"

#include "core/text.h"
#include "database/localfiles.h"
#include "ui/controls.h"

#include <QDesktopServices>
#include <QDir>
#include <QUrl>

void addManuals(QMenu &menu)
{
    const QString folder = manualFolder();
    const QFileInfoList files = folder.isEmpty() ? QFileInfoList() : QDir(folder).entryInfoList(QDir::Files);
    QList<QAction *> news, others;
    for (const QFileInfo &file : files) {
        auto *item = new QAction(plainCaption(file.fileName()), &menu);
        QObject::connect(item, &QAction::triggered,
                         [file] { QDesktopServices::openUrl(QUrl::fromLocalFile(file.filePath())); });
        (containsText(file.fileName(), u"Neu") ? news : others) << item;
    }
    menu.addActions(news);
    if (!news.isEmpty())
        menu.addSeparator();
    menu.addActions(others);
}
