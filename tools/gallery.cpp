// Saves a picture of every page of the gallery, or opens pages to be tried:
//     gallery FOLDER [--dark] [page …]
//     gallery --try [--dark] [page …]
#include "gallery/gallery.h"

#include "ui/style.h"
#include "ui/window.h"

#include <QApplication>
#include <QDir>
#include <QLocale>
#include <cstdio>

namespace {

std::unique_ptr<cWindow> windowOf(const GalleryPage &page)
{
    struct PageWindow : cWindow {
        explicit PageWindow(const GalleryPage &page) : cWindow(page.name), content(page.make())
        {
            setLayout(column({fill(*content)}));
        }
        std::unique_ptr<QWidget> content;
    };
    return std::make_unique<PageWindow>(page);
}

bool savePicture(cWindow &window, const QString &file)
{
    window.show();
    QApplication::processEvents();
    const bool saved = window.grab().save(file);
    std::puts(qPrintable(file));
    return saved;
}

} // namespace

int main(int argc, char **argv)
{
    const bool tries = argc > 1 && QByteArrayView(argv[1]) == "--try";
    if (!tries && qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Switzerland));
    QApplication application(argc, argv);
    QStringList words = application.arguments().mid(1);
    const bool dark = words.removeAll(u"--dark"_s) > 0;
    if (words.isEmpty()) {
        std::fputs("gallery FOLDER|--try [--dark] [page ...]\n", stderr);
        return 2;
    }
    useStyle(application, dark);
    const QString folder = words.takeFirst();
    if (!tries)
        QDir().mkpath(folder);
    std::vector<std::unique_ptr<cWindow>> open;
    for (const GalleryPage *page : std::as_const(GalleryPage::all())) {
        if (!words.isEmpty() && !words.contains(page->name))
            continue;
        std::unique_ptr<cWindow> window = windowOf(*page);
        if (!tries && !savePicture(*window, folder + u'/' + page->name + (dark ? u"-dark.png"_s : u".png"_s)))
            return 1;
        window->setVisible(tries);
        if (tries)
            open.push_back(std::move(window));
    }
    return tries ? application.exec() : 0;
}
