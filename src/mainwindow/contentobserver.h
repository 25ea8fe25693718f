// Learns of all main windows; the filter palette and the menus follow them so.
#pragma once

#include "content/contentview.h"

class wContentWindow;

class ContentObserver {
public:
    ContentObserver();
    ContentObserver(const ContentObserver &) = delete;
    virtual ~ContentObserver();

    virtual void pageShown(wContentWindow &) {}   // another page or window, or others have written something
    virtual void pageChanged(wContentWindow &) {} // only another page
    virtual void pageInforms(cContentViewContainer &, InfoTyp, const Dictionary &) {}
    virtual void filterWanted(wContentWindow &) {} // the user wants to see the filter, or to hide it
    virtual void windowMoved(wContentWindow &) {}
    virtual void windowClosed(wContentWindow &) {}

    static QList<ContentObserver *> all();
};
