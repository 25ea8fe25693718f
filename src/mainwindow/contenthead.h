// The head of the page: its name, the first period of its filter, and the field that searches in it.
#pragma once

#include "content/fsegeditor.h"
#include "mainwindow/contentcontrol.h"
#include "ui/controls.h"
#include "ui/searchfield.h"

class cContentHeadControl : public cContentControl {
public:
    cContentHeadControl();
    void SyncPane() override;

    bCanvas CVSHeadText;
    cFSegEditor *filterEditor() const { return m_editor.get(); } // none: the filter has nothing for the head
    cSearchControl SCAllgSuche;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void SyncFilter();
    void placeEditor();

    const cContentViewContainer *m_page = nullptr;
    std::unique_ptr<cFSegEditor> m_editor;
};
