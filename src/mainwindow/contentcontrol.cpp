#include "mainwindow/contentcontrol.h"

#include "core/color.h"
#include "core/settings.h"
#include "mainwindow/contentwindow.h"
#include "ui/style.h"

#include <QGuiApplication>

wContentWindow *cContentControl::dokumentContainer() const
{
    return dynamic_cast<wContentWindow *>(window());
}

cContentViewContainer *cContentControl::content() const
{
    const wContentWindow *window = dokumentContainer();
    return window ? window->front() : nullptr;
}

QColor sidebarColour(const QWidget &pane)
{
    const QColor window = QGuiApplication::palette().color(QPalette::Window);
    if (window.lightness() < 128)
        return mColor::ColorBright(window, -6);
    return pane.isActiveWindow() ? QColor(0xe8ecf0) : QColor(0xf0f2f4);
}

QIcon barIcon(const QString &name, const QColor &colour)
{
    return Settings::ViewToolbarIcons() ? colouredIcon(name, colour) : icon(name);
}
