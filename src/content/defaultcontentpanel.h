// What a window shows while no page is chosen: the firm, and where to begin.
#pragma once

#include "content/contentview.h"
#include "ui/controls.h"

#include <QBoxLayout>
#include <QToolButton>

class wDefaultContentPanel : public cContentViewContainer {
public:
    explicit wDefaultContentPanel(const PageCall &call);
    void ContentInit() override { updateContent(); }
    QString GetHeadText() const override { return {}; }

    bLabel LFirma, LHinweis;

protected:
    void updateContent() override; // the firm may have another name, or other pages
    void keyPressEvent(QKeyEvent *event) override;

private:
    QVBoxLayout *m_places;
    QList<Content> m_offered; // by these buttons
    std::vector<std::unique_ptr<QToolButton>> m_pages;
};
