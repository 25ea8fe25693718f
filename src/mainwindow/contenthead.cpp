#include "mainwindow/contenthead.h"
#include "core/settings.h"
#include "ui/longtext.h"

#include <QBoxLayout>
#include <QPainter>

cContentHeadControl::cContentHeadControl()
{
    QFont font = CVSHeadText.font();
    font.setPointSizeF(font.pointSizeF() * 1.25);
    font.setWeight(QFont::DemiBold);
    CVSHeadText.setFont(font);
    // On every page the filter stands in the same place; in a narrow window it keeps its width.
    CVSHeadText.setMinimumWidth(100);
    CVSHeadText.setMaximumWidth(std::max(216, CVSHeadText.fontMetrics().averageCharWidth() * 24));
    CVSHeadText.setMinimumHeight(22); // also where nothing else stands beside it
    SCAllgSuche.setMinimumWidth(120);
    SCAllgSuche.setMaximumWidth(220);
    CVSHeadText.NewPaint = [this](QPainter &painter) {
        const QRect room = CVSHeadText.rect();
        painter.drawText(room, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                         elidedText(painter.fontMetrics(), CVSHeadText.toolTip(), room.width()));
    };
    setLayout(row({fill(CVSHeadText, 100), stretch(), fill(SCAllgSuche, 100)}));
    layout()->setContentsMargins(12, 5, 12, 6);
    setFixedHeight(34);
    SCAllgSuche.NewSearchAction = [this] {
        cContentViewContainer *page = content();
        if (page && page->allgSuchText != SCAllgSuche.text())
            page->CmdAction(cmd_searchText, SCAllgSuche.text());
    };
}

void cContentHeadControl::SyncPane()
{
    const cContentViewContainer *page = content();
    const bool isOther = std::exchange(m_page, page) != page;
    CVSHeadText.setToolTip(page ? page->GetHeadText() : QString());
    CVSHeadText.update();
    const bool searches = page && page->IsEigenschaft(cmd_searchText);
    SCAllgSuche.setVisible(searches);
    if (isOther || !SCAllgSuche.isTyping())
        SCAllgSuche.SetSearchTextWithoutSearch(searches ? page->allgSuchText : QString());
    if (isOther)
        m_editor.reset();
    SyncFilter();
}

void cContentHeadControl::SyncFilter()
{
    cContentViewContainer *page = content();
    const cFilterBase *filter = page ? page->GetFilter() : nullptr;
    if (!filter || !Settings::ViewContentFilter())
        return m_editor.reset();
    for (const Criterion &criterion : filter->criteria()) {
        if (m_editor)
            break;
        m_editor = CreateSegEditor(criterion, Criterion::InHead);
        if (m_editor)
            placeEditor();
    }
    if (m_editor)
        m_editor->LoadEditor();
}

// Also for the keyboard it stands before the search.
void cContentHeadControl::placeEditor()
{
    m_editor->setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Fixed);
    dynamic_cast<QBoxLayout &>(*layout()).insertWidget(1, m_editor.get());
    QWidget *before = &SCAllgSuche;
    do
        before = before->previousInFocusChain();
    while (before->focusPolicy() == Qt::NoFocus);
    for (QWidget *field : m_editor->findChildren<QWidget *>(Qt::FindDirectChildrenOnly)) {
        if (field->focusPolicy() == Qt::NoFocus)
            continue;
        setTabOrder(before, field);
        before = field;
    }
}

void cContentHeadControl::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(0, height() - 1, width(), 1, palette().color(QPalette::Mid));
}
