// What a window shows while no page is chosen: the firm, and where to begin.
#pragma once

#include "content/contentview.h"
#include "ui/controls.h"

#include <QToolButton>

class wDefaultContentPanel : public cContentViewContainer {
public:
    explicit wDefaultContentPanel(const iQueryContext &context);
    QString GetHeadText() const override { return {}; }

private:
    bLabel LFirma, LHinweis;
    std::vector<std::unique_ptr<QToolButton>> m_pages;
};
