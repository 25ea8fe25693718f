// A pane around the page of a main window. It serves whatever page the window shows.
#pragma once

#include "content/contentview.h"

class wContentWindow;

class cContentControl : public cContainerControl {
public:
    virtual void SyncPane() {} // another page is shown, or its texts are others now
    virtual void FireInfo(InfoTyp, const Dictionary &) { SyncPane(); } // from the page

protected:
    wContentWindow *dokumentContainer() const;
    cContentViewContainer *content() const; // none: the window shows no page
};

QColor sidebarColour(const QWidget &pane); // of what stands at the side and is no page

// For those who like colours in the tool bar and the navigator; others get the plain icon.
QIcon barIcon(const QString &name, const QColor &colour);

namespace BarColour {
constexpr QColor green(46, 139, 87), orange(217, 119, 6), blue(42, 110, 166);
}
