/*
 * Keeps the pages of a main window in a stack, builds each on first request and reuses it later.
 * AddContent() leads to showPage(), which lets the page catch up and then tells the observers;
 * SendCmd() takes the same way before giving its command. Windows and observers enter themselves
 * in two lists shared by the program and leave them when destroyed.
 */
#include "content/contentwindow.h"

namespace {

// A static inside a function exists from its first use, so windows and observers can register
// whenever they are constructed, even before main().
QList<wContentWindow *> &openWindows()
{
    static QList<wContentWindow *> windows;
    return windows;
}

QList<ContentObserver *> &observers()
{
    static QList<ContentObserver *> observers;
    return observers;
}

} // namespace

ContentObserver::ContentObserver()
{
    observers().append(this);
}

ContentObserver::~ContentObserver()
{
    observers().removeOne(this);
}

// m_stack is declared after ContentPane, so the pane exists when the layout is built on it.
wContentWindow::wContentWindow(const iQueryContext &context, const cPropertyList &)
    : cWindowDokument(iCurrentFirm(context).GetName()),
      m_context(context),
      m_stack(new QStackedLayout(&ContentPane))
{
    SPNavigator.setAreas(NavigatorPane, ContentPane);
    setLayout(column({Toolbar, fill(SPNavigator)}));
    m_refresh.setSingleShot(true);
    // Loads whichever page is in front when the time is up, not necessarily the one that asked.
    connect(&m_refresh, &QTimer::timeout, this, [this] {
        if (m_page)
            m_page->CmdAction(cmd_update);
    });
    openWindows().append(this);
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
    // A copy, so removing entries leaves the shared list alone; firma 0 removes none.
    QList<wContentWindow *> windows = all();
    windows.removeIf(
        [firma](const wContentWindow *window) { return firma && window->GetFirmaID() != firma; });
    return windows;
}

wContentWindow *wContentWindow::GetTop()
{
    return all().isEmpty() ? nullptr : all().last();
}

bool wContentWindow::AddContent(Content content)
{
    // A page that is already open is shown without asking for the right again.
    for (const auto &page : m_pages) {
        if (page->bereichIdent() == content) {
            showPage(*page);
            return true;
        }
    }
    const Page *page = findPage(content);
    if (!page || !grantAccess(page->access, GetFirmaID(), Right::Zugriff, true))
        return false;
    m_pages.push_back(cContentViewContainer::create(*page, m_context));
    cContentViewContainer &view = *m_pages.back();
    placeMember(view);
    m_stack->addWidget(&view);
    // The page is in the stack by now, so ContentInit() can reach its window.
    view.ContentInit();
    showPage(view);
    // Without live search the list stays unloaded until the update is asked for.
    if (view.IsLiveSearch())
        view.CmdAction(cmd_update);
    return true;
}

void wContentWindow::showPage(cContentViewContainer &page)
{
    m_page = &page;
    m_stack->setCurrentWidget(&page);
    // Comes after the page is made current, so that it is the one in front while it catches up,
    // and before the observers, so that they find it up to date.
    page.CmdAction(cmd_updatequeue);
    SyncPanes();
}

void wContentWindow::SyncPanes()
{
    // Runs over the shared list itself, so an observer must not be created or destroyed inside
    // pageShown(); the same holds for pageInforms().
    for (ContentObserver *observer : observers())
        observer->pageShown(*this);
}

bool wContentWindow::SendCmd(Content content, ControlEigenschaft command, const QVariant &parameter)
{
    // AddContent() has to come first: on success it makes m_page the page that was asked for.
    return AddContent(content) && m_page->CmdAction(command, parameter);
}

QAction *wContentWindow::command(const QString &name) const
{
    return Toolbar.item(name);
}

void wContentWindow::FireInfo(cContentViewContainer &page, InfoTyp typ, const Dictionary &values)
{
    for (ContentObserver *observer : observers())
        observer->pageInforms(page, typ, values);
}

void wContentWindow::FireRefresh(bool later)
{
    // Each start() begins the wait anew. With a key every 200 ms the list loads once, 600 ms after
    // the last one.
    if (m_page && m_page->IsEigenschaft(cmd_update))
        m_refresh.start(later ? 600 : 100);
}

void wContentWindow::FireFilter()
{
    if (m_page)
        m_page->FireFilter();
}

void wContentWindow::SetFilterKopplung(bool on)
{
    m_filterKopplung = on;
}

void wContentWindow::UpdateContent(int content)
{
    // Reaches hidden pages too; they only note the change and catch up in showPage().
    for (const auto &page : m_pages)
        if (int(page->bereichIdent()) == content)
            page->UpdateContent();
}

void wContentWindow::UpdateList(int content, RowId row, int editMode)
{
    for (const auto &page : m_pages)
        if (int(page->bereichIdent()) == content)
            page->UpdateList(row, editMode);
}

void wContentWindow::UpdateAllContent()
{
    for (const auto &page : m_pages)
        page->UpdateContent();
}
