// Saves a picture of every page of the gallery: gallery FOLDER [--dark] [page …]
#include "gallery/gallery.h"

#include "ui/style.h"
#include "ui/window.h"

#include <QApplication>
#include <QDir>
#include <QLocale>
#include <cstdio>

int main(int argc, char **argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Switzerland));
    QApplication application(argc, argv);
    QStringList words = application.arguments().mid(1);
    const bool dark = words.removeAll(u"--dark"_s) > 0;
    if (words.isEmpty()) {
        std::fputs("gallery FOLDER [--dark] [page ...]\n", stderr);
        return 2;
    }
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Switzerland));
    useStyle(application, dark);
    const QString folder = words.takeFirst();
    QDir().mkpath(folder);
    for (const GalleryPage *page : std::as_const(GalleryPage::all())) {
        if (!words.isEmpty() && !words.contains(page->name))
            continue;
        const std::unique_ptr<QWidget> content = page->make();
        cWindow window(page->name);
        window.setLayout(column({fill(*content)}));
        window.show();
        QApplication::processEvents();
        const QString file = folder + u'/' + page->name + (dark ? u"-dark.png"_s : u".png"_s);
        if (!window.grab().save(file))
            return 1;
        std::puts(qPrintable(file));
    }
    return 0;
}
