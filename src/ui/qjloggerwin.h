// What the program notes about itself (core/log.h), as far as it is about windows, panes and controls, and
// the window that shows the latest lines.
#pragma once

#include "ui/textarea.h"
#include "ui/window.h"

#include <QBasicTimer>

class wQJLoggerWin : public cWindow {
public:
    wQJLoggerWin();

    // The line says what the object is, where it stands and whether it can be seen.
    static void ToLog(const QString &text, const QWidget &object);
    static void Kill(); // closes the window, if it is open

    static QString Win2Str(const QWidget &window);
    static QString RectCont2Str(const QWidget &control);
    static QString Container2Str(const QWidget &container); // with the controls in it

    bTextArea TALines;

protected:
    void opened() override { Update(); }
    void timerEvent(QTimerEvent *) override { Update(); }

private:
    void Update();

    QBasicTimer m_timer;
};
