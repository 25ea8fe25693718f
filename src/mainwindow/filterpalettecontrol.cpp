#include "mainwindow/filterpalettecontrol.h"

#include "business/users/filterset.h"
#include "filters/filterbase.h"
#include "mainwindow/filterverwaltung.h"
#include "ui/window.h"

#include <QScrollBar>
#include <QTimer>

static QStringList allTags(const cFilterBase &filter)
{
    QStringList tags;
    for (const Criterion &one : filter.criteria())
        tags += one.tag;
    return tags;
}

CriteriaArea::CriteriaArea()
{
    auto *criteria = new QWidget;
    m_stack = new QVBoxLayout(criteria);
    m_stack->setContentsMargins(12, 12, 12, 12);
    m_stack->setAlignment(Qt::AlignTop);
    setWidget(criteria);
    setWidgetResizable(true);
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    viewport()->setBackgroundRole(QPalette::Window);
}

CriteriaArea::~CriteriaArea() = default;

QSize CriteriaArea::sizeHint() const
{
    return widget()->sizeHint() + QSize(verticalScrollBar()->sizeHint().width(), 0);
}

QSize CriteriaArea::minimumSizeHint() const
{
    return {widget()->minimumSizeHint().width() + verticalScrollBar()->sizeHint().width(), 60};
}

bool CriteriaArea::event(QEvent *event)
{
    if (event->type() == QEvent::LayoutRequest)
        updateGeometry(); // a criterion is higher now, or lower
    return ControlledView::event(event);
}

cFilterPaletteControl::cFilterPaletteControl()
{
    BBAddFilterItem.setToolTip(u"Filterelement hinzufügen"_s);
    BBLoadFilter.setToolTip(u"Filtersets laden und verwalten"_s);
    BBSaveFilter.setToolTip(u"Aktuelles Filterset sichern"_s);
    PBAnwenden.setDefault(true);
    PBReset.setCancel(true);
    LKeinFilter.setAlignment(Qt::AlignCenter);
    LKeinFilter.setMinimumHeight(60);
    LKeinFilter.setEnabled(false);
    m_head.setLayout(row({stretch(), BBAddFilterItem, BBLoadFilter, BBSaveFilter, stretch()}));
    m_foot.setLayout(row({stretch(), PBReset, PBAnwenden, stretch()}));
    setLayout(column({m_head, LKeinFilter, fill(area), m_foot}));
    layout()->setSpacing(0);

    BBAddFilterItem.NewMenu = [this](QMenu &menu) { addMenu(menu); };
    BBLoadFilter.NewMenu = [this](QMenu &menu) {
        if (!m_page)
            return;
        m_page->addFilterSets(menu);
        menu.addSeparator();
        menu.addAction(u"Filtersets verwalten..."_s, this, [this] { manageFilters(); });
    };
    BBSaveFilter.NewAction = [this] { saveFilter(); };
    PBReset.NewAction = [this] {
        if (m_page)
            m_page->CmdAction(cmd_showAll);
    };
    PBAnwenden.NewAction = [this] {
        if (m_page)
            m_page->FireRefresh(false);
    };
}

void cFilterPaletteControl::showPage(cContentViewContainer *page)
{
    if (page != m_page) {
        if (auto *palette = dynamic_cast<cWindow *>(window()))
            palette->commit(); // what is being typed is for the page that is left
        m_page = page;
        showCriteria();
    }
    enableButtons();
}

void cFilterPaletteControl::filterChanged(bool asWhole)
{
    if (asWhole)
        showCriteria();
    else
        for (const auto &segment : segments)
            segment->editor->LoadEditor();
    enableButtons();
}

void cFilterPaletteControl::loadChoices()
{
    for (const auto &segment : segments)
        segment->editor->loadChoices();
    filterChanged(false);
}

void cFilterPaletteControl::showCriteria(QString focused)
{
    const QWidget *const field = window()->focusWidget();
    for (const auto &segment : segments) {
        if (focused.isEmpty() && segment->isAncestorOf(field))
            focused = segment->editor->editTag;
    }
    cFilterBase *filter = GetFilter();
    segments.clear();
    for (const QString &tag : filter ? filter->shownTags() : QStringList()) {
        cFSegment &segment = *segments.emplace_back(std::make_unique<cFSegment>(*filter->criterion(tag)));
        segment.NewClose = [this, tag] {
            QStringList others = GetFilter()->shownTags();
            others.removeOne(tag);
            GetFilter()->showTags(others);
            chosen();
        };
        placeMember(segment);
        segment.setParent(area.widget());
        segment.editor->LoadEditor(); // what it hides takes no room from the start
        area.stack().addWidget(&segment);
        segment.show();
        if (tag == focused)
            segment.editor->FocusFirstControl();
    }
    LKeinFilter.setVisible(!filter);
    area.setVisible(filter);
    setTabOrder(window()->previousInFocusChain(), &PBReset); // the new ones came behind them
    setTabOrder(&PBReset, &PBAnwenden);
    QTimer::singleShot(0, &area, [this] { // the criteria have their places by then
        if (QWidget *const field = window()->focusWidget(); area.widget()->isAncestorOf(field))
            area.ensureWidgetVisible(field);
    });
}

// The user wants to see other criteria.
void cFilterPaletteControl::chosen(const QString &focused)
{
    showCriteria(focused);
    m_page->FireInfo(InfoTyp::Filter);
}

void cFilterPaletteControl::addMenu(QMenu &menu)
{
    if (!GetFilter()) // its page has just gone
        return;
    const QStringList shown = GetFilter()->shownTags();
    menu.addAction(u"Alle Filteroptionen hinzufügen"_s, this, [this] {
        GetFilter()->showTags(allTags(*GetFilter()));
        chosen();
    });
    menu.addSeparator();
    for (const Criterion &one : GetFilter()->criteria()) {
        if (shown.contains(one.tag))
            continue;
        menu.addAction(plainCaption(one.caption), this, [this, tag = one.tag] {
            const bool lostAnother = GetFilter()->addTag(tag);
            chosen(tag);
            if (lostAnother)
                FireFilter();
        });
    }
}

void cFilterPaletteControl::enableButtons()
{
    const cFilterBase *filter = GetFilter();
    const auto can = [this](ControlEigenschaft command) { return m_page && m_page->IsEigenschaft(command); };
    setEnabled(m_page && !can(cmd_lockFilter));
    BBAddFilterItem.setEnabled(filter && filter->shownTags().size() < filter->criteria().size());
    BBLoadFilter.setEnabled(can(cmd_filterSetMenu));
    for (bPushButton *button : std::initializer_list<bPushButton *>{&BBSaveFilter, &PBReset, &PBAnwenden})
        button->setEnabled(filter);
}

void cFilterPaletteControl::saveFilter()
{
    const iQueryContext &context = m_page->CreateQueryContext();
    cFilterSet present(context);
    present.firma_id = context.GetFirmaID();
    present.user_id = context.GetUserID();
    present.contentKlasse = int(m_page->bereichIdent());
    present.bezeichnung = u"Neuer Filter für "_s + m_page->name();
    present.beschreibung = m_page->GetInfoText();
    present.propertyList.SetInteger(u"CONTENT_IDENT"_s, present.contentKlasse);
    present.propertyList.SetString(u"CONTENT_NAME"_s, m_page->name());
    GetFilter()->PrefsSave(present.propertyList);
    wFilterverwaltung dialog(context, m_page->bereichIdent(), &present, m_page->filterSet);
    run(dialog);
    if (m_page && dialog.stored)
        m_page->filterSet = dialog.stored;
}

void cFilterPaletteControl::manageFilters()
{
    wFilterverwaltung dialog(m_page->CreateQueryContext(), m_page->bereichIdent());
    run(dialog);
    if (m_page)
        m_page->filterSet = 0;
}

// The user goes on in the palette; the main window also offers the stored sets.
void cFilterPaletteControl::run(wFilterverwaltung &dialog)
{
    dialog.runModal();
    window()->activateWindow();
    if (m_page)
        m_page->FireInfo();
}

void cFilterPaletteControl::FireFilter()
{
    if (m_page)
        m_page->FireFilter();
}

iFilterHost *cFilterPaletteControl::mainWindow() const
{
    return m_page ? dynamic_cast<iFilterHost *>(m_page->window()) : nullptr;
}

bool cFilterPaletteControl::IsFilterKopplung() const
{
    const iFilterHost *window = mainWindow();
    return window && window->IsFilterKopplung();
}

void cFilterPaletteControl::SetFilterKopplung(bool on)
{
    if (iFilterHost *window = mainWindow())
        window->SetFilterKopplung(on);
}
