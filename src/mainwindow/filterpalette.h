// The filter palette: a small window with the filter of the page that is shown in the main window in front.
// It stands beside that window and goes along with it, until the user drags it elsewhere.
#pragma once

#include "mainwindow/contentobserver.h"
#include "mainwindow/filterpalettecontrol.h"
#include "ui/window.h"

#include <QPointer>
#include <QTimer>

class wFilterPalette : public cWindowPalette, private ContentObserver {
public:
    wFilterPalette();

    cFilterPaletteControl filterPane;

protected:
    void closed() override;
    bool event(QEvent *event) override;

private:
    void pageShown(wContentWindow &) override;
    void pageInforms(cContentViewContainer &page, InfoTyp typ, const Dictionary &values) override;
    void windowMoved(wContentWindow &window) override;
    void windowClosed(wContentWindow &window) override;

    void follow();
    void stayInFront();
    int wantedHeight() const;
    bool needsOtherSize() const;
    QMargins frame();
    void place();
    void keepHeight();
    void dropped();

    QPointer<const wContentWindow> m_front;
    bool m_isDocked;
    bool m_comesBack = false; // it closes with the last main window
    QMargins m_frame;         // as last known
    int m_wanted = 0;         // the height, before the screen cut it
    int m_width = 0;          // as placed
    int m_height = 0;         // as placed; has it another one, it is the user's
    QPoint m_corner;          // where it was last moved to by the edges of the screen
    QTimer m_rest;            // the user may still be dragging it
};

// Shows and hides the palette as the user wants it, and brings it back at the next start. The program has
// one.
class FilterPaletteSwitch : private ContentObserver {
    void pageShown(wContentWindow &window) override;
    void filterWanted(wContentWindow &window) override;
};
