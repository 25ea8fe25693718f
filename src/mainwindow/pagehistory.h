// The pages that a main window has shown, and the place of the present one among them.
#pragma once

#include "content/kinds.h"

#include <QList>

class PageHistory {
public:
    void shown(Content page);
    Content at(int steps) const;              // from the present page; None: nothing was shown there
    Content go(int steps);                    // the page to show now; None: it stays where it is
    QList<Content> pages(bool forward) const; // from the present one on, later or earlier ones

private:
    int placeAt(int steps) const;

    QList<Content> m_pages;
    int m_place = -1;
    bool m_isAside = false; // the empty page is shown, which has no place here
};
