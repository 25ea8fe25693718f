#include "ui/drawpicture.h"

static void drawScaled(QPainter &painter, QSize room, PicturePlace place, const QPixmap &picture,
                       double scale)
{
    const QSizeF size = QSizeF(picture.size()) * scale;
    const double centre = (room.width() - size.width()) / 2 - 3;
    const double middle = (room.height() - size.height()) / 2 + 1;
    const int left = place == PicturePlace::Center        ? int(centre)
                     : place == PicturePlace::RightCenter ? int(room.width() - size.width())
                                                          : 0;
    const int top = place == PicturePlace::LeftTop ? 0 : int(middle);
    painter.drawPixmap(QRect(left, top, int(size.width()), int(size.height())), picture);
}

void ExtDrawPicture(QPainter &painter, QSize room, PicturePlace place, const QPixmap &picture,
                    const QPixmap &doubled)
{
    if (picture.isNull())
        return;
    if (int(painter.device()->devicePixelRatioF()) == 1)
        drawScaled(painter, room, place, picture, 1);
    else
        ExtDrawPictureR(painter, room, place, doubled.isNull() ? picture : doubled);
}

void ExtDrawPictureR(QPainter &painter, QSize room, PicturePlace place, const QPixmap &doubled)
{
    if (!doubled.isNull())
        drawScaled(painter, room, place, doubled, .5);
}
