// Shows a picture: all of it, or at a zoom that the user chooses, with scroll bars where it is larger than
// the room for it.
#pragma once

#include "ui/buttons.h"
#include "ui/container.h"

#include <QImage>

// Where a picture is drawn and how far it scrolls. Lengths are those of one side.
namespace mZoom {
float fitting(QSize picture, QSize room); // touches two opposite edges
QSize scaled(QSize picture, float scale);
int overhang(int picture, int room, float scale); // what there is to scroll
int pageStep(int room);
int lineStep(int room);
int place(int scaled, int room, int scrolled); // in the middle of the room, or moved by the scroll bar
} // namespace mZoom

class cBildAnsicht : public cContainerControl {
public:
    cBildAnsicht();

    void show(const QImage &picture); // from its top left corner on; the chosen zoom stays
    void scrollToTop();

    bCanvas CVSGrafik;
    bScrollBar SBHorizontal{Qt::Horizontal}, SBVertical{Qt::Vertical};
    bBevelButton BBScale;

private:
    void choose(int zoom);
    void updateScrollbars();
    void paint(QPainter &painter);
    bool turnWheel(QPoint turned);

    QImage m_picture, m_reduced; // to the size in which it is shown
    int m_zoom = 0;
    int m_turned = 0; // the wheel, since the picture last moved
    float m_scale = 1;
};
