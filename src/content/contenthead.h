// The head of the page: its name, and the field that searches in it.
#pragma once

#include "content/contentcontrol.h"
#include "ui/controls.h"
#include "ui/searchfield.h"

class cContentHeadControl : public cContentControl {
public:
    cContentHeadControl();
    void SyncPane() override;

    bLabel CVSHeadText;
    cSearchControl SCAllgSuche;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const cContentViewContainer *m_page = nullptr;
};
