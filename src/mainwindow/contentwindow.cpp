#include "mainwindow/contentwindow.h"

#include "business/firm/firma.h"
#include "filters/filterbase.h"
#include "mainwindow/contentobserver.h"

#include <QScreen>

namespace {

QList<wContentWindow *> &openWindows()
{
    static QList<wContentWindow *> windows;
    return windows;
}

QString filterKey(const cContentViewContainer &page)
{
    return u"WIN_Filter_%1"_s.arg(int(page.bereichIdent()));
}

// Where the user was before, else at its first control.
void focusInto(cContentViewContainer &page)
{
    page.RestoreFocusControl();
    const QWidget *const control = page.window()->focusWidget();
    if (!control || !page.isAncestorOf(control))
        page.FocusFirstControl();
}

} // namespace

wContentWindow::wContentWindow(const iQueryContext &context, const cPropertyList &settings, Content first)
    : m_context(context),
      m_first(first),
      m_stack(new QStackedLayout)
{
    pList = std::make_shared<cPropertyList>(u"wContentWindow"_s);
    pList->propertys = settings.propertys;
    pList->SetInteger(u"Firma_ID"_s, int(GetFirmaID()));

    m_left.setLayout(column({ContentCompanyPane, fill(NavigatorPane)}));
    m_right.setLayout(column({ContentHeadPane, fill(Item(m_stack)), ContentStatusPane}));
    m_split.setAreas(m_left, m_right);
    m_left.setMinimumWidth(160);
    setLayout(column({Toolbar, fill(m_split)}));
    for (QLayout *area : {layout(), m_left.layout(), m_right.layout()}) {
        area->setSpacing(0);
        area->setContentsMargins({});
    }

    NavigatorPane.InfoArea.NewSplitterPositionLive = [this](int moved) { m_split.LivePosition({moved, 0}); };
    m_refresh.setSingleShot(true);
    connect(&m_refresh, &QTimer::timeout, this, [this] {
        iCurrentFirm::ClearCache();
        if (front())
            front()->CmdAction(cmd_update);
    });
    createCommands();
    showStatusPane();
    resize(QSize(1440, 1000).boundedTo(screen()->availableSize()));
    SetPropertys(pList->name);
    if (!pList->HasKey(u"Left"_s))
        placeFirst();
    m_split.setPosition(pList->GetInteger(u"NaviSP_Position"_s, 216)); // the areas get it when they are shown
    m_split.NewSplitterMoved = [this] { pList->SetInteger(u"NaviSP_Position"_s, m_split.Position()); };
    UpdateFirm();
    openWindows().append(this);
}

// In the middle of the screen, together with the filter palette where that has room beside it.
void wContentWindow::placeFirst()
{
    constexpr int palette = 310;
    const QRect room = screen()->availableGeometry();
    const int both = width() + (width() + palette <= room.width() ? palette : 0);
    FitWindowIntoRealScreens({room.center() - QPoint(both, height()) / 2, size()});
}

wContentWindow::~wContentWindow()
{
    openWindows().removeOne(this);
}

const QList<wContentWindow *> &wContentWindow::all()
{
    return openWindows();
}

QList<wContentWindow *> wContentWindow::ofFirma(RowId firma)
{
    QList<wContentWindow *> windows = all();
    windows.removeIf(
        [firma](const wContentWindow *window) { return firma && window->GetFirmaID() != firma; });
    return windows;
}

cPropertyList &wContentWindow::lastSettings(RowId firma)
{
    return *GetUserPrefInstance(u"pList_wContentWindow_%1"_s.arg(firma));
}

void wContentWindow::opened()
{
    if (m_page)
        return;
    const Content page = m_first == Content::None ? lastPage() : m_first;
    beginWith(page == Content::None ? defaultContent : page);
}

void wContentWindow::OpenPreferredWindows()
{
    const Content last = lastPage();
    beginWith(m_page && m_page->bereichIdent() == last ? Content::KeineAuswahl : last);
}

// The empty page, where there is none or the user may not see it.
void wContentWindow::beginWith(Content content)
{
    const Kind *page = findPage(content);
    const bool isOpen = page && grantAccess(page->access, GetFirmaID()) && mayOpen(*page, m_context);
    AddContent(isOpen ? content : Content::KeineAuswahl);
}

bool wContentWindow::cancelClose(bool)
{
    return !std::ranges::all_of(m_pages, [](const auto &page) { return page->front().mayClose(); });
}

void wContentWindow::closed()
{
    lastSettings(GetFirmaID()).propertys = pList->propertys;
    openWindows().removeOne(this);
    for (ContentObserver *observer : ContentObserver::all())
        observer->windowClosed(*this);
}

bool wContentWindow::event(QEvent *event)
{
    const bool done = cWindowDokument::event(event);
    switch (event->type()) {
    case QEvent::WindowActivate:
        if (!openWindows().removeOne(this)) // it was closed, and so was the question about that
            break;
        openWindows().append(this);
        NavigatorPane.SyncNavibaumBadge();
        // Later: a criterion may go whose list is open, and Qt has yet to tell that list.
        QTimer::singleShot(0, this, [this] {
            if (m_page && openWindows().contains(this))
                SyncPanes();
        });
        break;
    case QEvent::Move:
    case QEvent::Resize:
        for (ContentObserver *observer : ContentObserver::all())
            observer->windowMoved(*this);
        break;
    default:
        break;
    }
    return done;
}

// Pages

cContentViewContainer *wContentWindow::pageOf(Content content) const
{
    for (const auto &page : m_pages)
        if (page->bereichIdent() == content)
            return page.get();
    return nullptr;
}

QList<cContentViewContainer *> wContentWindow::pagesOf(Content content) const
{
    QList<cContentViewContainer *> found;
    for (const auto &page : m_pages) {
        for (cContentViewContainer *view : QSet{page.get(), &page->front()})
            if (view->bereichIdent() == content || view->kind().art == ContentArt::Auswertung)
                found += view;
    }
    return found;
}

cContentViewContainer &wContentWindow::createPage(const Kind &kind)
{
    auto &view = *m_pages.emplace_back(cContentViewContainer::create({kind, m_context}));
    cPropertyList kept;
    if (cFilterBase *filter = view.GetFilter(); filter && kept.LoadXML(pList->GetString(filterKey(view))))
        filter->PrefsLoad(kept);
    placeMember(view);
    m_stack->addWidget(&view);
    view.ContentInit();
    nameLists(view, kind.name);
    if (view.IsEigenschaft(cmd_details))
        view.CmdAction(cmd_details, view.GetPrefList()->GetBoolean(u"ShowDetailPane"_s, true));
    return view;
}

bool wContentWindow::AddContent(Content content)
{
    if (m_page && m_page->bereichIdent() == content)
        return true;
    const Kind *page = findPage(content);
    if (!page || !grantAccess(page->access, GetFirmaID(), Right::Zugriff, true) ||
        !mayOpen(*page, m_context, true))
        return false;
    if (cContentViewContainer *known = pageOf(content)) {
        ShowContent(*known);
        return true;
    }
    cContentViewContainer &view = createPage(*page);
    ShowContent(view);
    if (view.IsLiveSearch() || !view.GetFilter())
        view.CmdAction(cmd_update);
    return true;
}

void wContentWindow::ShowContent(cContentViewContainer &page)
{
    if (m_page)
        m_page->SaveFocusControl();
    commit();         // what is being typed is for the page that is left
    m_refresh.stop(); // it catches up when it comes back
    cContentViewContainer *before = std::exchange(m_page, &page);
    const cFilterBase *left = before ? before->GetFilter() : nullptr;
    if (left && left->isSyncFilterSource()) {
        auto period = std::make_shared<cPropertyList>();
        left->PrefsSave(*period);
        m_period = std::move(period);
    }
    m_stack->setCurrentWidget(&page);
    focusInto(page);
    if (before)
        before->ChangeViewStatus();
    page.ChangeViewStatus();
    NavigatorPane.FireInfo(InfoTyp::Seite, {});
    if (!page.kind().comesFirst) // it comes by itself
        pList->SetInteger(u"WinContentClass"_s, int(page.bereichIdent()));
    m_history.shown(page.bereichIdent());
    cFilterBase *filter = page.GetFilter();
    if (filter && m_period && IsFilterKopplung())
        filter->SyncFilterTo(*m_period);
    const bool isOld = filter && filter->CheckAenderung() && page.IsLiveSearch();
    page.CmdAction(isOld ? cmd_update : cmd_updatequeue);
    SyncPanes();
    for (ContentObserver *observer : ContentObserver::all())
        observer->pageChanged(*this);
}

void wContentWindow::HistorieGo(int steps)
{
    if (const Content page = m_history.go(steps); page != Content::None)
        AddContent(page);
}

bool wContentWindow::SendCmd(Content content, ControlEigenschaft command, const QVariant &parameter)
{
    return AddContent(content) && front()->CmdAction(command, parameter);
}

// What is shown around the page

void wContentWindow::SyncPanes()
{
    ContentHeadPane.SyncPane();
    NavigatorPane.SyncPane();
    ContentStatusPane.SyncPane();
    syncCommands();
    for (ContentObserver *observer : ContentObserver::all())
        observer->pageShown(*this);
}

void wContentWindow::FireInfo(cContentViewContainer &page, InfoTyp typ, const Dictionary &values)
{
    if (typ == InfoTyp::Geladen || typ == InfoTyp::Filter)
        keepFilter(page); // also of the one that was just left
    if (m_page && (&page == m_page || &page == front())) {
        if (typ == InfoTyp::Geladen)
            m_refresh.stop();
        NavigatorPane.FireInfo(typ, values);
        if (typ != InfoTyp::Summen) {
            ContentHeadPane.FireInfo(typ, values);
            ContentStatusPane.FireInfo(typ, values);
            syncCommands();
        }
    }
    for (ContentObserver *observer : ContentObserver::all())
        observer->pageInforms(page, typ, values);
}

// A new window filters as the user did last, but each one comes back with its own filters.
void wContentWindow::keepFilter(cContentViewContainer &page)
{
    const cFilterBase *filter = page.GetFilter();
    if (!filter)
        return;
    cPropertyList values;
    filter->PrefsSave(values);
    pList->SetString(filterKey(page), values.SaveXML());
}

void wContentWindow::UpdateFirm()
{
    const iCurrentFirm firm(m_context);
    m_firm = firm.GetObject();
    setWindowTitle(firm.GetName());
    ContentCompanyPane.setFirm(firm);
    NavigatorPane.CreateMenuBaum(pList);
}

QString wContentWindow::menuTitle() const
{
    return m_page ? windowTitle() + u" - "_s + m_page->name() : windowTitle();
}

void wContentWindow::FireRefresh(bool later)
{
    if (front() && front()->IsEigenschaft(cmd_update))
        m_refresh.start(later ? 250 : 100);
}

void wContentWindow::FireFilter()
{
    if (front())
        front()->FireFilter();
}

bool wContentWindow::IsFilterKopplung() const
{
    return pList->GetBoolean(u"WIN_Filterkopplung"_s, true);
}

void wContentWindow::SetFilterKopplung(bool on)
{
    pList->SetBoolean(u"WIN_Filterkopplung"_s, on);
}

// Changes

void wContentWindow::UpdateContent(int content)
{
    for (cContentViewContainer *page : pagesOf(Content(content)))
        page->UpdateContent();
    NavigatorPane.SyncNavibaumBadge();
}

void wContentWindow::UpdateList(int content, RowId row, int editMode)
{
    for (cContentViewContainer *page : pagesOf(Content(content)))
        page->UpdateList(row, editMode);
    NavigatorPane.SyncNavibaumBadge();
}

void wContentWindow::UpdateAllContent()
{
    UpdateFirm();
    for (const auto &page : m_pages)
        page->UpdateContent();
}

// What the user opened, typed or chose stays as it is. The page may be forbidden to him by now.
void wContentWindow::catchUp()
{
    const auto firm = iCurrentFirm(m_context).GetObject();
    if (firm && (!m_firm || firm->GetVersion() != m_firm->GetVersion()))
        UpdateFirm();
    if (m_page && !grantAccess(m_page->kind().access, GetFirmaID()))
        AddContent(Content::KeineAuswahl);
    for (const auto &page : m_pages)
        page->catchUp();
    ContentHeadPane.SyncPane(); // another year may have begun
    NavigatorPane.SyncNavibaumBadge();
    for (ContentObserver *observer : ContentObserver::all())
        observer->pageShown(*this);
}
