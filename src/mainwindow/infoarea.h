// What stands below the navigator: a bar with a button for each of the info panes, and the one that is open.
#pragma once

#include "mainwindow/infopanes.h"
#include "ui/buttons.h"
#include "ui/panels.h"
#include "ui/splitter.h"

#include <QVariantAnimation>

class cInfoArea : public cContentControl {
public:
    explicit cInfoArea(QWidget &above); // which it shares the height with

    void useSettings(std::shared_ptr<cPropertyList> settings); // opens the pane that was open
    void SyncPane() override;
    void FireInfo(InfoTyp typ, const Dictionary &values) override;

    Event<void(int moved)> NewSplitterPositionLive; // of the right edge, by the grip in the bar

private:
    void createButtons();
    void InfoEinAus(DetailTyp typ);
    void keepHeight();
    int wantedHeight() const;
    void showPane();

    cSplitter InfoSplitter{Qt::Vertical};
    cContainerControl m_area;
    std::unique_ptr<cPanelSeparator> m_title;
    cGrip m_grip{Qt::Vertical}; // in the title: moves the whole area
    std::unique_ptr<cContentControl> m_pane;
    QVariantAnimation m_opening{this};

    cBackgroundPanel m_bar{Qt::TopEdge, false};
    std::vector<std::unique_ptr<cPSCanvasButton>> m_buttons; // as infoPanes()
    cGrip SplitterMover{Qt::Horizontal};
};
