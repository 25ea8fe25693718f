#include "content/defaultcontentpanel.h"

#include "content/pagewindow.h"
#include "ui/style.h"

wDefaultContentPanel::wDefaultContentPanel(const PageCall &call)
    : cContentViewContainer(call),
      m_places(new QVBoxLayout)
{
    QFont large = LFirma.font();
    large.setPointSizeF(large.pointSizeF() * 2);
    LFirma.setFont(large);
    LFirma.setWrapping(true); // a long name widens no window
    LHinweis.setForegroundRole(QPalette::PlaceholderText);
    m_places->setSpacing(4);
    setLayout(row({stretch(), column({stretch(2), LFirma, LHinweis, space(8), Item(m_places), stretch(3)}),
                   stretch()}));
}

void wDefaultContentPanel::updateContent()
{
    LFirma.setText(CurrentFirm().GetName());
    std::vector<const Kind *> pages = pagesFor(CreateQueryContext());
    std::erase_if(pages, [this](const Kind *page) {
        return page->art != ContentArt::Eingabe || !grantAccess(page->access, GetFirmaID());
    });
    LHinweis.setText(pages.empty() ? u"Wählen Sie links einen Bereich."_s
                                   : u"Wählen Sie links einen Bereich, oder beginnen Sie hier:"_s);
    QList<Content> offered;
    for (const Kind *page : pages)
        offered << page->content;
    if (std::exchange(m_offered, offered) == offered)
        return; // one of the buttons may have the focus
    m_pages.clear();
    for (const Kind *page : pages) {
        auto &button = *m_pages.emplace_back(std::make_unique<QToolButton>());
        placeMember(button);
        button.setText(page->name);
        button.setIcon(icon(page->icon));
        button.setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        button.setAutoRaise(true);
        button.setFocusPolicy(Qt::TabFocus);
        connect(&button, &QToolButton::clicked, this,
                [this, content = page->content] { dokumentContainer()->AddContent(content); });
        m_places->addWidget(&button);
    }
}

// The toolkit's buttons know only the space bar.
void wDefaultContentPanel::keyPressEvent(QKeyEvent *event)
{
    const Key key(*event);
    auto *place = qobject_cast<QToolButton *>(focusWidget());
    if (place && (key.isReturn() || key.isEnter()))
        return place->click();
    cContentViewContainer::keyPressEvent(event);
}
