#include "core/color.h"
#include "core/filekind.h"
#include "core/pictures.h"

#include <QFile>
#include <QGuiApplication>
#include <QPalette>
#include <QTemporaryDir>
#include <gmock/gmock.h>

static QImage picture(int width, int height, const QColor &color)
{
    QImage image(width, height, QImage::Format_ARGB32);
    image.fill(color);
    return image;
}

TEST(Pictures, KeepTheirProportions)
{
    using namespace mGlobalFunctions;
    EXPECT_EQ(ResizePicture(picture(400, 300, Qt::red), 100).size(), QSize(100, 75));
    EXPECT_TRUE(ResizePicture(picture(1000, 10, Qt::red), 50).isNull());
    EXPECT_TRUE(ResizePicture(QImage(), 50).isNull());
    EXPECT_TRUE(CreateThumbnail(picture(20, 20, Qt::red), 9).isNull());

    const QImage wide = CreateThumbnail(picture(300, 150, Qt::red), 100);
    EXPECT_EQ(wide.size(), QSize(100, 100));
    EXPECT_EQ(wide.pixelColor(99, 49), QColor(Qt::red));
    EXPECT_EQ(wide.pixelColor(0, 50).alpha(), 0);
    const QImage high = CreateThumbnail(picture(150, 300, Qt::red), 100);
    EXPECT_EQ(high.pixelColor(49, 99), QColor(Qt::red));
    EXPECT_EQ(high.pixelColor(50, 0).alpha(), 0);

    const QImage original = picture(3, 2, QColor(1, 2, 3, 4));
    EXPECT_EQ(StringToPicture(PictureToString(original)).convertToFormat(original.format()), original);
    EXPECT_EQ(PictureToString(QImage()), QByteArray());
    EXPECT_TRUE(StringToPicture("kein Bild").isNull());
    const int large = 6400; // as many pixels as a good camera takes
    EXPECT_EQ(StringToPicture("P4 6400 6400\n" + QByteArray(large * large / 8, '\0')).width(), large);
}

TEST(Pictures, OfFilesAreLargeEnoughToBePrinted)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"logo"_s);
    EXPECT_TRUE(mGlobalFunctions::OpenPicture(path).isNull());
    EXPECT_TRUE(picture(30, 20, Qt::red).save(path, "PNG"));
    EXPECT_EQ(mGlobalFunctions::OpenPicture(path).size(), QSize(30, 20));
    QFile drawing(path);
    ASSERT_TRUE(drawing.open(QIODevice::WriteOnly));
    drawing.write(
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 20 10'><path d='M0 0h20v10z'/></svg>");
    drawing.close();
    EXPECT_EQ(mGlobalFunctions::OpenPicture(path).size(), QSize(2480, 1240));
}

TEST(Pictures, BrightenSparesWhite)
{
    QImage image = picture(2, 1, Qt::black);
    image.setPixelColor(1, 0, Qt::white);
    mImage::Brighten(image, 0.5, 0.3);
    EXPECT_NEAR(image.pixelColor(0, 0).valueF(), 0.5, 0.01);
    EXPECT_EQ(image.pixelColor(1, 0), QColor(Qt::white));
}

TEST(Colors, AreShiftedWithinTheirRange)
{
    EXPECT_EQ(mColor::ColorBright(QColor(250, 10, 128, 99), 10), QColor(255, 20, 138));
    EXPECT_EQ(mColor::ColorBright(QColor(5, 100, 200), -10), QColor(0, 90, 190));
    EXPECT_EQ(mGlobalToolbox::ToolboxScalingFactor(nullptr), 1.0);
}

TEST(Colors, MayBeUnset)
{
    cColor color;
    EXPECT_EQ(color.ToString(), u"{\"R\":0,\"G\":0,\"B\":0,\"A\":0,\"V\":false}"_s);
    color.setValue(QColor(1, 2, 3, 100));
    cColor read;
    read.Load(color.ToString());
    EXPECT_EQ(read, color);
    for (const QString &text : {u""_s, u"{"_s, u"[1]"_s, u"7"_s}) {
        read.Load(text);
        EXPECT_EQ(read, cColor()) << text.toStdString();
    }
    read.Load(u"{\"R\":9,\"G\":8,\"B\":7}");
    EXPECT_FALSE(read.HasValue());
    EXPECT_EQ(read.Value(), QColor(9, 8, 7));
}

TEST(FileKinds, AreNamedInGerman)
{
    for (const QString &extension : {u"pdf"_s, u"Pdf"_s, u"PDF"_s})
        EXPECT_EQ(getDesc(extension, u"unbekannt"_s), u"PDF Dokument"_s);
    EXPECT_EQ(getDesc(u"rar"_s, {}), u"Archiv"_s);
    EXPECT_EQ(getDesc(u"TIF"_s, u"unbekannt"_s), u"tif Datei"_s);
    EXPECT_EQ(getDesc({}, u"unbekannt"_s), u"unbekannt"_s);

    const QTemporaryDir folder;
    EXPECT_EQ(GetFileTypeDescription(folder.path()), u"Ordner oder Anwendung"_s);
    EXPECT_EQ(GetFileTypeDescription(folder.filePath(u"fehlt.pdf"_s)), QString());
    const struct {
        QString name, kind;
    } cases[] = {{u"ohne"_s, u"unbekannt"_s}, {u"a.sdb"_s, u"SQLite Datenbank Datei"_s}};
    for (const auto &[name, kind] : cases) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        EXPECT_EQ(GetFileTypeDescription(file.fileName()), kind);
    }
}

TEST(FileSizes, ChangeTheirUnitAboveAThousand)
{
    const std::pair<qint64, const char16_t *> cases[] = {
        {0, u"0 Byte"},
        {999, u"999 Byte"},
        {1000, u"1000 Byte"},
        {1001, u"1 KB"},
        {1'000'000, u"1000 KB"},
        {1'000'001, u"1,0 MB"},
        {1'500'000, u"1,5 MB"},
        {1'000'000'000, u"1000,0 MB"},
        {2'000'000'001, u"2,00 GB"},
    };
    for (const auto &[bytes, text] : cases)
        EXPECT_EQ(CalculateFileSize(bytes), QString::fromUtf16(text)) << bytes;
}

TEST(Colours, FollowTheGreyOrColourfulDesktop)
{
    const QPalette before = QGuiApplication::palette();
    for (const auto &[chosen, innermost] : {std::pair(0x808080, 0xaaa9ac), std::pair(0x2060c0, 0x7baadb)}) {
        QPalette palette = before;
        palette.setColor(QPalette::Highlight, QColor(chosen));
        QGuiApplication::setPalette(palette);
        EXPECT_EQ(mGlobalToolbox::ToolboxGetThemeColor(), QColor(chosen));
        EXPECT_EQ(mColor::GetFocusColors().front(), QColor(innermost));
    }
    QGuiApplication::setPalette(before);
}
