// The main window of a firm: the navigator, and one of the pages at a time. A firm may have several.
#pragma once

#include "content/filterhost.h"
#include "content/pagewindow.h"
#include "mainwindow/contenthead.h"
#include "mainwindow/contentpanes.h"
#include "mainwindow/hauptnavigator.h"
#include "mainwindow/pagehistory.h"
#include "ui/toolbar.h"
#include "ui/windowdokument.h"

#include <QStackedLayout>

class wContentWindow : public cWindowDokument, public iPageWindow, public iFilterHost {
public:
    // The settings are those of an earlier window: its place, its page, what was open. Another page may come
    // first.
    explicit wContentWindow(const iQueryContext &context, const cPropertyList &settings = cPropertyList(),
                            Content first = Content::None);
    ~wContentWindow() override;

    // Windows open and come back; see contentwindow_open.cpp.
    static wContentWindow *OpenFirma(RowId firma);  // nothing, with a message, when the user may not
    wContentWindow *CloneFenster(Content content);  // beside this one
    static bool SchliesseFirmaFenster(RowId firma); // 0: of all firms; false when one stays open
    static void PreferencesSave();                  // which are open, for the next start
    static bool PreferencesLoad();                  // opens them; false: there were none
    static void PreferencesClear();

    static const QList<wContentWindow *> &all();         // the one last in front is the last one
    static QList<wContentWindow *> ofFirma(RowId firma); // 0: of all firms
    static wContentWindow *GetTop() { return all().isEmpty() ? nullptr : all().last(); }

    const iQueryContext &CreateQueryContext() const { return m_context; }
    RowId GetFirmaID() const override { return m_context.GetFirmaID(); }

    cContentViewContainer *contentAktuell() const { return m_page; }
    cContentViewContainer *front() const { return m_page ? &m_page->front() : nullptr; } // what covers it
    bool AddContent(Content content) override;
    void OpenPreferredWindows() override;
    bool SendCmd(Content content, ControlEigenschaft command, const QVariant &parameter = {}) override;

    QList<Content> GetHistorieList(bool forward) const { return m_history.pages(forward); }
    void HistorieGo(int steps);

    // New, edit, print, back …: with caption, icon and shortcut, and enabled as the page says. The menus show
    // the same actions as the tool bar. The names are those in contentwindow_commands.cpp.
    QAction *command(const QString &name) const
    {
        return findChild<QAction *>(name, Qt::FindDirectChildrenOnly);
    }

    // For the pages.
    void FireInfo(cContentViewContainer &page, InfoTyp typ, const Dictionary &values) override;
    void FireRefresh(bool later) override;

    // For the editors of the page's filter.
    cFilterBase *GetFilter() override { return front() ? front()->GetFilter() : nullptr; }
    void FireFilter() override;
    bool IsFilterKopplung() const override;
    void SetFilterKopplung(bool on) override;

    QString menuTitle() const override;
    void UpdateContent(int content) override;
    void UpdateList(int content, RowId row, int editMode) override;
    void UpdateAllContent() override;
    void catchUp() override;
    void UpdateFirm(); // its name, colour or country has changed

    bToolbar Toolbar;
    cContentCompanyControl ContentCompanyPane;
    cHauptNavigator NavigatorPane;
    cContentHeadControl ContentHeadPane;
    cContentStatusBar ContentStatusPane;

protected:
    void opened() override;
    bool cancelClose(bool quitting) override;
    void closed() override;
    bool event(QEvent *event) override;

private:
    void placeFirst();
    void createCommands();
    void fillWhenOpened(const QString &command, QMenu &menu, void (cContentViewContainer::*fill)(QMenu &));
    void syncCommands();
    void showStatusPane();
    void run(ControlEigenschaft command);
    void SyncPanes();
    cContentViewContainer *pageOf(Content content) const;
    // That show it: also one that covers another, and evaluations, which are made of many records.
    QList<cContentViewContainer *> pagesOf(Content content) const;
    cContentViewContainer &createPage(const Kind &kind);
    Content lastPage() const { return Content(pList->GetInteger(u"WinContentClass"_s)); }
    void beginWith(Content content);
    void ShowContent(cContentViewContainer &page);
    void keepFilter(cContentViewContainer &page);

    static cPropertyList &lastSettings(RowId firma); // of the window of that firm that was closed last

    iQueryContext m_context;
    const Content m_first;
    std::shared_ptr<const cFirma> m_firm; // as it is shown
    std::vector<std::unique_ptr<cContentViewContainer>> m_pages;
    cContentViewContainer *m_page = nullptr;
    PageHistory m_history;
    std::shared_ptr<const cPropertyList> m_period; // of the last filter that shares its own
    QTimer m_refresh;
    QMenu m_actions, m_filterSets; // of the page

    cSplitter m_split;
    cContainerControl m_left, m_right;
    QStackedLayout *m_stack;
};
