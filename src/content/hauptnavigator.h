// The pages of a firm, in groups, at the left of its main window. A click shows the page; the arrows move the
// mark alone, until Return.
#pragma once

#include "content/contentcontrol.h"
#include "content/infopanes.h"
#include "content/sourcelist.h"
#include "ui/buttons.h"
#include "ui/panels.h"
#include "ui/splitter.h"

#include <QTimer>
#include <QVariantAnimation>

class cHauptNavigator : public cContentControl {
public:
    cHauptNavigator();

    void CreateMenuBaum(std::shared_ptr<cPropertyList> settings); // for the firm of the window
    void SyncPane() override;
    void FireInfo(InfoTyp typ, const Dictionary &values) override;
    void SyncNavibaumBadge();

    Event<void(int moved)> NewSplitterPositionLive; // the navigator's own width

    TreeRows rows;
    SourceList lbNavigator{rows};

private:
    cTreeList *rowOf(Content content) const; // null: the page isn't in the tree
    void select(const cTreeList *row);
    void setOpen(cTreeList &group, bool open);
    void closeOtherGroups(const cTreeList *page);
    void markPage();
    void groupClicked(cTreeList &group);
    bool rowPressed(const Mouse &mouse);
    bool keyPressed(const Key &key);
    void useSidebarColours();

    void createInfoArea();
    void InfoEinAus(DetailTyp typ);
    void openInfoArea();

    cTreeList m_root;
    const cTreeList *m_marked = nullptr; // the row of the page that is shown
    QTimer m_release;                    // gives the mark back to it

    cContainerControl m_infoArea;
    cSplitter InfoSplitter{Qt::Vertical};
    cBackgroundPanel m_bar{Qt::TopEdge, false};
    std::vector<std::unique_ptr<cPSCanvasButton>> m_infoButtons; // as infoPanes()
    cGrip SplitterMover{Qt::Horizontal};
    std::unique_ptr<cContentControl> m_infoPane;
    QVariantAnimation m_opening;
};
