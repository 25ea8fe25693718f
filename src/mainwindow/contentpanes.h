// The small panes of a main window: the firm above the navigator, and the line below the page.
#pragma once

#include "mainwindow/contentcontrol.h"
#include "ui/controls.h"

// The firm's name on its colour.
class cContentCompanyControl : public bPushButton {
public:
    cContentCompanyControl();
    void setFirm(const iCurrentFirm &firm);

    QSize sizeHint() const override { return {200, 34}; }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QColor m_colour;
};

// What the page's filter lets through, and what is listed and selected.
class cContentStatusBar : public cContentControl {
public:
    cContentStatusBar();
    void SyncPane() override;
    void show(bool info, bool status);
    bool showsStatus() const { return m_showsStatus; }

    QSize sizeHint() const override { return {400, 24}; }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    bool m_showsInfo = true, m_showsStatus = true;
    QString m_info, m_status;
};
