#include "masterdata.h"

#include "business/masterdata/media.h"
#include "print/picturecache.h"
#include "ui/filechoice.h"
#include "views/masterdata/bildbearbeiten.h"
#include "views/masterdata/bildverwaltung.h"

#include <QDropEvent>
#include <QMimeData>
#include <QTemporaryDir>
#include <QUrl>

using testing::ElementsAre;

namespace {

QImage filled(int width, int height, Qt::GlobalColor colour = Qt::red)
{
    QImage image(width, height, QImage::Format_RGB32);
    image.fill(colour);
    return image;
}

struct PictureLibrary : Masterdata {
    QTemporaryDir folder;

    RowId stored(const QString &name, const QImage &picture, RowId firma = 1)
    {
        cMedia media(context.withFirma(firma ? firma : 1));
        media.firma_id = firma;
        media.name = name;
        EXPECT_TRUE(media.SetGrafik(picture));
        EXPECT_TRUE(media.Save(errors)) << said();
        return media.GetRowID();
    }
    QString file(const QString &name, const QImage &picture)
    {
        const QString path = folder.filePath(name);
        EXPECT_TRUE(picture.save(path));
        return path;
    }
    QString textFile(const QString &name)
    {
        QFile text(folder.filePath(name));
        EXPECT_TRUE(text.open(QIODevice::WriteOnly));
        text.write("kein Bild");
        return text.fileName();
    }
    static void drop(wBildBearbeiten &window, const QMimeData &data)
    {
        QDragEnterEvent enter({20, 20}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&window.Ansicht.CVSGrafik, &enter);
        QDropEvent drop(QPointF(20, 20), Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&window.Ansicht.CVSGrafik, &drop);
        QApplication::processEvents();
    }
    static void drop(wBildBearbeiten &window, const QString &file)
    {
        QMimeData data;
        data.setUrls({QUrl::fromLocalFile(file)});
        drop(window, data);
    }
    // What is painted in the middle of the picture's room.
    static QColor shown(wBildBearbeiten &window)
    {
        const QImage seen = window.Ansicht.CVSGrafik.grab().toImage();
        return seen.pixelColor(seen.rect().center());
    }
};

} // namespace

TEST_F(PictureLibrary, TakesADroppedLogoThatFormsFindByItsName)
{
    bListBrowser &list = open(Content::Bilder).LBBrowser;
    EXPECT_EQ(list.GetStatusText(), u"0 Objekte"_s);
    {
        const InModal<wBildBearbeiten> editor([&](wBildBearbeiten &window) {
            EXPECT_EQ(window.windowTitle(), u"Neues Bild"_s);
            EXPECT_EQ(window.EFBreite.text(), u""_s);
            picture(window, u"bild_neu"_s);

            drop(window, file(u"logo.bmp"_s, filled(2480, 3508)));
            EXPECT_EQ(window.EFName.text(), u"logo.bmp"_s);
            EXPECT_EQ(window.EFBreite.text(), u"2480 Pixel (210,0 mm)"_s);
            EXPECT_EQ(window.EFHoehe.text(), u"3508 Pixel (297,0 mm)"_s);
            EXPECT_EQ(window.EFFarbtiefe.text(), u"32 Bit"_s);
            EXPECT_EQ(shown(window), QColor(Qt::red));
            type(window, u"Firmenlogo"_s); // in place of the proposal

            drop(window, textFile(u"brief.png"_s));
            drop(window, folder.path());
            drop(window, QMimeData());
            EXPECT_THAT(messages(), ElementsAre(u"Dieses Dateiformat wird nicht unterstützt!"_s,
                                                u"Dieses Dateiformat wird nicht unterstützt!"_s));
            EXPECT_EQ(window.EFBreite.text(), u"2480 Pixel (210,0 mm)"_s);
            EXPECT_EQ(shown(window), QColor(Qt::red));

            chooseFile = [](const FileQuestion &) { return QString(); };
            window.PBLoad.click();
            chooseFile = [&](const FileQuestion &) {
                return file(u"blau.png"_s, filled(2480, 3508, Qt::blue));
            };
            window.PBLoad.click();
            EXPECT_EQ(shown(window), QColor(Qt::blue));

            QMimeData data; // of a program that shows it
            data.setImageData(filled(300, 100, Qt::green));
            drop(window, data);
            EXPECT_EQ(window.EFName.text(), u"Firmenlogo"_s);
            EXPECT_EQ(shown(window), QColor(Qt::green));
            EXPECT_TRUE(messages().isEmpty());
            picture(window, u"bild"_s);
            window.PBOK.click();
        });
        command(u"RecordNew"_s);
    }
    EXPECT_EQ(list.ListCount(), 1);
    EXPECT_EQ(list.SelCount(), 0);
    EXPECT_EQ(GetPictureViaCache(context, u"Firmenlogo"_s).size(), QSize(300, 100));
    ResetPictureCache();
}

TEST_F(PictureLibrary, ShowsPreviewsAndKeepsThoseForAllFirms)
{
    stored(u"Brief"_s, filled(100, 50));
    stored(u"Alle"_s, filled(100, 100, Qt::blue), 0);
    stored(u"Andere"_s, filled(1, 1), 2);
    bListBrowser &list = open(Content::Bilder).LBBrowser;
    EXPECT_THAT(texts(list, 2), ElementsAre(u"Alle"_s, u"Brief"_s));
    picture(*window, u"bilder"_s);
    const auto preview = [&](int row) {
        return list.viewport()->grab().toImage().pixelColor(30, list.rowViewportPosition(row) + 30);
    };
    EXPECT_EQ(preview(0), QColor(Qt::blue));
    EXPECT_EQ(preview(1), QColor(Qt::red));

    list.setListIndex(0);
    {
        const InModal<wBildBearbeiten> editor([&](wBildBearbeiten &window) {
            EXPECT_TRUE(window.CBAlleFirmen.isChecked());
            EXPECT_EQ(shown(window), QColor(Qt::blue));
            drop(window, file(u"gruen.png"_s, filled(64, 64, Qt::green)));
            EXPECT_EQ(window.EFName.text(), u"Alle"_s);
            window.PBOK.click();
        });
        command(u"RecordEdit"_s);
    }
    EXPECT_EQ(preview(0), QColor(Qt::green));
    {
        const InModal<wBildBearbeiten> editor([&](wBildBearbeiten &window) {
            chooseFile = [](const FileQuestion &) { return QString(); };
            window.PBLoad.click();
            window.close();
            EXPECT_TRUE(asked().isEmpty()); // nothing was changed
        });
        command(u"RecordEdit"_s);
    }
    {
        const InModal<wBildBearbeiten> editor([&](wBildBearbeiten &window) {
            window.PBOK.click();
            EXPECT_EQ(messages().value(2), u"Das Bild konnte nicht gesichert werden!"_s);
            window.EFName.setText(u"Zweites"_s);
            window.CBAlleFirmen.setChecked(false);
            window.PBOK.click();
        });
        command(u"RecordDuplicate"_s);
    }
    EXPECT_THAT(texts(list, 2), ElementsAre(u"Alle"_s, u"Brief"_s, u"Zweites"_s));
    EXPECT_THAT(list.selectedRows(), ElementsAre(0));
    const auto copy = byKey<cMedia>(context, errors, u"Zweites"_s);
    EXPECT_EQ(copy->firma_id, 1);
    EXPECT_EQ(copy->GetGrafik().size(), QSize(64, 64));

    command(u"RecordDelete"_s);
    EXPECT_THAT(asked(), ElementsAre(u"Möchten Sie das ausgewählte Bild endgültig löschen?"_s));
    EXPECT_EQ(list.ListCount(), 2);
}

TEST(PictureZoom, FitsCentresAndScrolls)
{
    using namespace mZoom;
    const QSize room(442, 442);
    for (const auto &[picture, scale, shown, top] :
         {std::tuple(QSize(100, 50), 4.42f, QSize(442, 221), 110),
          std::tuple(QSize(4000, 3000), 0.1105f, QSize(442, 331), 55)}) {
        EXPECT_FLOAT_EQ(fitting(picture, room), scale);
        EXPECT_EQ(scaled(picture, scale), shown);
        EXPECT_EQ(place(shown.height(), room.height(), 0), top);
        EXPECT_EQ(overhang(picture.width(), room.width(), scale), 0);
    }
    EXPECT_EQ(overhang(1000, 442, 2), 1558);
    EXPECT_EQ(pageStep(442), 354);
    EXPECT_EQ(lineStep(442), 10);
    EXPECT_EQ(place(2000, 442, 30), -30);
    EXPECT_EQ(scaled({1, 1000}, .25f).width(), 0);
}

TEST_F(PictureLibrary, ZoomsFromTheTopLeftCorner)
{
    cBildAnsicht view;
    view.resize(500, 500);
    view.setVisible(true);
    QImage halves = filled(1000, 500);
    halves.setPixelColor(0, 0, Qt::blue);
    view.show(halves);
    EXPECT_FALSE(view.SBHorizontal.isEnabled());

    const auto zoom = [&](const QString &caption) {
        QTimer::singleShot(0, [&] {
            auto *menu = dynamic_cast<QMenu *>(QApplication::activePopupWidget());
            ASSERT_TRUE(menu);
            chooseItem(*menu, caption);
            menu->close();
        });
        view.BBScale.click();
    };
    zoom(u"400 %"_s);
    EXPECT_EQ(view.BBScale.caption(), u"400 %"_s);
    EXPECT_EQ(view.SBHorizontal.maximum(), 4000 - view.CVSGrafik.width());
    EXPECT_EQ(view.CVSGrafik.grab().toImage().pixelColor(1, 1), QColor(Qt::blue));
    const auto turn = [&](int eighths) {
        QWheelEvent event({9, 9}, {9, 9}, {}, {0, eighths}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase,
                          false);
        QApplication::sendEvent(&view.CVSGrafik, &event);
    };
    turn(-120);
    EXPECT_EQ(view.SBVertical.value(), 12);
    for (int i = 0; i < 5; ++i)
        turn(-4); // slowly, on a touchpad
    EXPECT_EQ(view.SBVertical.value(), 14);
    EXPECT_EQ(view.CVSGrafik.grab().toImage().pixelColor(1, 1), QColor(Qt::red));
    zoom(u"Ganzes Bild"_s);
    EXPECT_EQ(view.SBVertical.value(), 0);
    EXPECT_FALSE(view.SBVertical.isEnabled());
}
