#include "app/dbstatus.h"

#include <QPainter>
#include <QScreen>
#include <QTimer>

wDBStatus::wDBStatus() : cWindow({}, Qt::SplashScreen | Qt::WindowTransparentForInput)
{
    setAttribute(Qt::WA_ShowWithoutActivating);
    setLayout(column({stretch(), row({ProgressWheel1, fill(Label1)}), stretch()}));
    setFixedSize(245, 70);
    const QRect room = screen()->availableGeometry();
    move(room.right() - width() - 16, room.bottom() - height() - 16); // beside the windows that open now
    constexpr int patience = 500; // most checks are done before anybody could read it
    QTimer::singleShot(patience, this, [this] { show(); });
}

void wDBStatus::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setPen(palette().color(QPalette::Mid));
    painter.setBrush(palette().base());
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}
