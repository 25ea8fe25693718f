// Pictures as records keep them. A null picture is none.
#pragma once

#include "core/types.h"

#include <QImage>

namespace mGlobalFunctions {

QImage ResizePicture(const QImage &picture, int width);  // in proportion
QImage CreateThumbnail(const QImage &picture, int size); // in the top left corner of a transparent square
QByteArray PictureToString(const QImage &picture);       // PNG
QImage StringToPicture(const QByteArray &data);
QImage OpenPicture(const QString &path); // upright, as a camera held it; a drawing as large as a sheet

} // namespace mGlobalFunctions

namespace mImage {

// Every pixel but white gets the brightness offset + factor × its own.
void Brighten(QImage &picture, double offset, double factor);

} // namespace mImage
