#include "content/defaultcontentpanel.h"

#include "content/contentwindow.h"
#include "ui/style.h"

#include <QBoxLayout>

wDefaultContentPanel::wDefaultContentPanel(const iQueryContext &context) : cContentViewContainer(context)
{
    const iCurrentFirm firm(context);
    LFirma.setText(firm.GetName());
    QFont large = LFirma.font();
    large.setPixelSize(24);
    LFirma.setFont(large);
    LHinweis.setText(u"Wählen Sie links einen Bereich, oder beginnen Sie hier:"_s);
    LHinweis.setForegroundRole(QPalette::PlaceholderText);

    auto *pages = new QVBoxLayout;
    pages->setSpacing(4);
    for (const Page *page : pagesFor(context)) {
        if (page->art != ContentArt::Eingabe || !grantAccess(page->access, GetFirmaID()))
            continue;
        auto &button = *m_pages.emplace_back(std::make_unique<QToolButton>());
        placeMember(button);
        button.setText(page->name);
        button.setIcon(icon(page->icon));
        button.setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        button.setAutoRaise(true);
        button.setFocusPolicy(Qt::TabFocus);
        connect(&button, &QToolButton::clicked, this,
                [this, content = page->content] { dokumentContainer()->AddContent(content); });
        pages->addWidget(&button);
    }
    setLayout(row(
        {stretch(), column({stretch(2), LFirma, LHinweis, space(8), Item(pages), stretch(3)}), stretch()}));
}
