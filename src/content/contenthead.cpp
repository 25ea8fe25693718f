/*
 * Shows the name of the page in front and a field that searches in it. A search goes to the page
 * as cmd_searchText, while SyncPane() brings name, search text and the field's visibility back
 * from the page.
 */
#include "content/contenthead.h"

#include "ui/layout.h"

#include <QPainter>

cContentHeadControl::cContentHeadControl()
{
    QFont font = CVSHeadText.font();
    font.setPixelSize(15);
    font.setWeight(QFont::DemiBold);
    CVSHeadText.setFont(font);
    SCAllgSuche.setFixedWidth(220);
    setLayout(row({CVSHeadText, stretch(), SCAllgSuche}));
    layout()->setContentsMargins(12, 5, 12, 6);
    setFixedHeight(34);
    SCAllgSuche.NewSearchAction = [this] {
        cContentViewContainer *page = content();
        // The same text again would only load the list once more.
        if (page && page->allgSuchText != SCAllgSuche.text())
            page->CmdAction(cmd_searchText, SCAllgSuche.text());
    };
}

void cContentHeadControl::SyncPane()
{
    const cContentViewContainer *page = content();
    CVSHeadText.setText(page ? page->GetHeadText() : QString());
    const bool searches = page && page->IsEigenschaft(cmd_searchText);
    SCAllgSuche.setVisible(searches);
    // Text being typed is left alone unless the page has changed. The exchange stands first so
    // that m_page is updated even while the field has the focus.
    if (std::exchange(m_page, page) != page || !SCAllgSuche.hasFocus())
        SCAllgSuche.SetSearchTextWithoutSearch(searches ? page->allgSuchText : QString());
}

void cContentHeadControl::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(0, height() - 1, width(), 1, palette().color(QPalette::Mid));
}
