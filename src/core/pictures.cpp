#include "core/pictures.h"

#include "core/files.h"

#include <QBuffer>
#include <QColor>
#include <QImageReader>
#include <QPainter>

QImage mGlobalFunctions::ResizePicture(const QImage &picture, int width)
{
    if (picture.isNull() || width < 1)
        return {};
    const int height = int(qint64(width) * picture.height() / picture.width());
    return height < 1 ? QImage()
                      : picture.scaled(width, height, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QImage mGlobalFunctions::CreateThumbnail(const QImage &picture, int size)
{
    constexpr int smallest = 10;
    if (picture.isNull() || size < smallest)
        return {};
    const bool high = picture.height() > picture.width();
    QImage thumbnail(size, size, QImage::Format_ARGB32_Premultiplied);
    thumbnail.fill(Qt::transparent);
    QPainter painter(&thumbnail);
    painter.drawImage(0, 0, ResizePicture(picture, high ? size * picture.width() / picture.height() : size));
    return thumbnail;
}

QByteArray mGlobalFunctions::PictureToString(const QImage &picture)
{
    QBuffer buffer;
    return picture.save(&buffer, "PNG") ? buffer.data() : QByteArray();
}

// A photo of 50 megapixels takes more than Qt allows by itself.
static void allowLargePictures()
{
    constexpr int megabytes = 1024;
    QImageReader::setAllocationLimit(megabytes);
}

QImage mGlobalFunctions::StringToPicture(const QByteArray &data)
{
    allowLargePictures();
    return QImage::fromData(data);
}

QImage mGlobalFunctions::OpenPicture(const QString &path)
{
    ErrorList unread; // there is no picture then
    const auto file = mFileSystem::OpenBinaryFile(path, false, unread);
    if (!file)
        return {};
    allowLargePictures();
    QImageReader reader(file.get());
    reader.setAutoTransform(true);
    constexpr int sheet = 2480; // the width of A4 with 300 dots per inch
    if (reader.format().startsWith("svg"))
        reader.setScaledSize(reader.size().scaled(sheet, sheet, Qt::KeepAspectRatio));
    return reader.read();
}

void mImage::Brighten(QImage &picture, double offset, double factor)
{
    picture.convertTo(QImage::Format_ARGB32);
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            const QColor color = picture.pixelColor(x, y);
            if (color.rgb() == qRgb(255, 255, 255))
                continue;
            const double value = qBound(0.0, offset + factor * color.valueF(), 1.0);
            picture.setPixelColor(x, y,
                                  QColor::fromHsvF(color.hueF(), color.saturationF(), value, color.alphaF()));
        }
    }
}
