// The main window of a firm: the navigator, and one of the pages at a time. A firm may have several.
#pragma once

#include "content/contentview.h"
#include "content/filterhost.h"
#include "ui/splitter.h"
#include "ui/toolbar.h"
#include "ui/windowdokument.h"

#include <QStackedLayout>
#include <QTimer>

class wContentWindow : public cWindowDokument, public iFilterHost {
public:
    // The settings are those of an earlier window: its place, its page, what was open.
    explicit wContentWindow(const iQueryContext &context, const cPropertyList &settings = cPropertyList());
    ~wContentWindow() override;

    static const QList<wContentWindow *> &all();         // the one last in front is the last one
    static QList<wContentWindow *> ofFirma(RowId firma); // 0: of all firms
    static wContentWindow *GetTop();

    const iQueryContext &CreateQueryContext() const { return m_context; }
    RowId GetFirmaID() const { return m_context.GetFirmaID(); }

    cContentViewContainer *contentAktuell() const { return m_page; }
    bool AddContent(Content content); // shows the page; false: there is none, or the user has no right to it
    bool SendCmd(Content content, ControlEigenschaft command, const QVariant &parameter = {}); // and shows it

    // New, edit, print, back …: for the menus, with shortcut, icon, and enabled as the page says. The names
    // are those of the menu items: "RecordNew", "FilePrint", "ViewBack".
    QAction *command(const QString &name) const;

    // For the pages.
    void FireInfo(cContentViewContainer &page, InfoTyp typ, const Dictionary &values);
    void FireRefresh(bool later);

    // For the editors of the page's filter.
    cFilterBase *GetFilter() override { return m_page ? m_page->GetFilter() : nullptr; }
    void FireFilter() override;
    bool IsFilterKopplung() const override { return m_filterKopplung; }
    void SetFilterKopplung(bool on) override;

    void UpdateContent(int content) override;
    void UpdateList(int content, RowId row, int editMode) override;
    void UpdateAllContent();

private:
    void showPage(cContentViewContainer &page);
    void SyncPanes();

    iQueryContext m_context;
    std::vector<std::unique_ptr<cContentViewContainer>> m_pages;
    cContentViewContainer *m_page = nullptr;
    bool m_filterKopplung = true;
    QTimer m_refresh;

    bToolbar Toolbar;
    cSplitter SPNavigator;
    cContainerControl NavigatorPane, ContentPane;
    QStackedLayout *m_stack;
};

// Learns of all main windows; the filter palette and the menus follow them so.
class ContentObserver {
public:
    ContentObserver();
    ContentObserver(const ContentObserver &) = delete;
    virtual ~ContentObserver();

    virtual void pageShown(wContentWindow &) {} // another page, or another window came to the front
    virtual void pageInforms(cContentViewContainer &, InfoTyp, const Dictionary &) {}
    virtual void windowMoved(wContentWindow &) {}
    virtual void windowClosed(wContentWindow &) {}
};
