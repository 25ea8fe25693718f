// The pages of a firm, in groups, at the left of its main window. A click shows the page; the arrows move the
// mark alone, until Return.
#pragma once

#include "mainwindow/infoarea.h"
#include "mainwindow/sourcelist.h"

#include <QTimer>

class cHauptNavigator : public cContentControl {
public:
    cHauptNavigator();

    void CreateMenuBaum(std::shared_ptr<cPropertyList> settings); // for the firm of the window
    void SyncPane() override;
    void FireInfo(InfoTyp typ, const Dictionary &values) override;
    void SyncNavibaumBadge();

    TreeRows<SourceRow> rows;
    SourceList lbNavigator{rows};
    cInfoArea InfoArea{lbNavigator};

private:
    SourceRow *rowOf(Content content) const; // null: the page isn't in the tree
    void select(const cTreeList *row);
    void setOpen(cTreeList &group, bool open);
    void closeOtherGroups(const cTreeList *page);
    void markPage();
    void groupClicked(cTreeList &group);
    bool rowPressed(const Mouse &mouse);
    bool keyPressed(const Key &key);
    void useSidebarColours();

    cTreeList m_root;
    const cTreeList *m_marked = nullptr; // the row of the page that is shown
    QTimer m_release;                    // gives the mark back to it
};
