// Pictures that come in two renderings, the second of double size for dense screens, where no QIcon holds
// them.
#pragma once

#include <QPainter>
#include <QPixmap>

// Centred ones stand a little to the left of the centre and below it.
enum class PicturePlace { Center, LeftCenter, RightCenter, LeftTop };

// In a room of that size at the painter's origin. Nothing without the first picture, which also serves for a
// dense screen where there is no other.
void ExtDrawPicture(QPainter &painter, QSize room, PicturePlace place, const QPixmap &picture,
                    const QPixmap &doubled = {});
void ExtDrawPictureR(QPainter &painter, QSize room, PicturePlace place, const QPixmap &doubled);
