// A page of a main window: a list, an evaluation, an import. It lives as long as its window and is hidden
// while another one is shown.
//
//     class wFahrerVerwaltung : public cContentViewContainer {
//     public:
//         explicit wFahrerVerwaltung(const PageCall &call);
//         void ContentInit() override;                          // it stands in its window now
//         cFilterBase *GetFilter() override { return &filter; } // its stored values are loaded already
//         QString GetStatusText() const override { return LBBrowser.GetStatusText(); }
//
//     protected:
//         bool offers(ControlEigenschaft command) const override
//         {
//             switch (command) {
//             case cmd_add:
//             case cmd_update: return true; // loads the list; the window asks for it when the page is new
//             case cmd_edit: return LBBrowser.SelCount() == 1;
//             default: return false;
//             }
//         }
//         bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
//         void updateContent() override { loadList(); }
//     };
//
// After a change of the selection a page calls FireInfo(), and the window asks for its commands and texts
// again.
#pragma once

#include "business/firm/currentfirm.h"
#include "content/kinds.h"
#include "content/totals.h"
#include "core/dictionary.h"
#include "ui/container.h"

#include <QMenu>

class cFilterBase;
class iPageWindow;

// What a page can do, and what it is at present.
enum ControlEigenschaft {
    cmd_none = 0,
    cmd_print = 1,
    cmd_listPrint = 2,
    cmd_details = 3, // show the detail pane (true) or hide it
    cmd_add = 4,
    cmd_update = 5,
    cmd_duplicate = 6,
    cmd_delete = 7,
    cmd_edit = 8,
    details_visible = 9,
    cmd_filterMenu = 10, // the page has a filter for the palette
    cmd_actionMenu = 11, // see actionMenu()
    cmd_searchText = 12, // with the text
    cmd_filterAutostart = 13,
    cmd_selectListrow = 14,
    cmd_showRecord = 16, // with its identifier, or whatever the page understands
    cmd_lockBusinessYear = 17,
    cmd_updatequeue = 19, // catch up with changes that came while the page was hidden
    cmd_attachments = 20,
    cmd_lockFilter = 23,
    cmd_livesearch = 24, // a change of the filter loads the list at once
    cmd_showAll = 26,    // without search text and filter
    cmd_editSeveral = 27,
    cmd_processRecord = 30,
    cmd_filterSetMenu = 31,
};

// What a page tells the panes of its window.
enum class InfoTyp {
    Summen = 1,    // the totals of the selection
    Seite = 2,     // another page is shown
    Konten = 3,    // accounts whose balances are of interest
    Allgemein = 5, // ask for the commands and texts again
    Laden = 6,     // the list is about to be loaded
    Geladen = 7,   // the list shows what the filter says
    Filter = 10,   // a value of the filter has changed, or which of its criteria are shown
};

struct SavedRecord {
    RowId id;
    int editMode; // see cDialogParams::Mode
};

// With InfoTyp::Filter, when the user has chosen another filter as a whole: its identifier, 0 for none.
const QString filterSetKey = u"FilterSet"_s;

class cContentViewContainer : public cContainerControl {
public:
    explicit cContentViewContainer(const PageCall &call);
    ~cContentViewContainer() override;

    // With its settings and its stored filter; without a question for rights.
    static std::unique_ptr<cContentViewContainer> create(const PageCall &call);

    const Kind &kind() const { return m_kind; }
    Content bereichIdent() const { return m_kind.content; }
    QString name() const { return m_kind.name; }

    const iQueryContext &CreateQueryContext() const { return m_context; }
    iCurrentFirm CurrentFirm() const { return iCurrentFirm(m_context); }
    RowId GetFirmaID() const { return m_context.GetFirmaID(); }
    bool AccessOK(Access area, Right right, bool showMessage = true) const
    {
        return grantAccess(area, GetFirmaID(), right, showMessage);
    }
    iPageWindow *dokumentContainer() const; // none while the page stands elsewhere
    void showOn(Content page, RowId record) const;

    // Whether a command can be given now, and giving it. False: the page can't do it.
    bool IsEigenschaft(ControlEigenschaft command) const;
    bool CmdAction(ControlEigenschaft command, const QVariant &parameter = {});

    virtual void actionMenu(QMenu &) {} // adds the page's further commands; also for its context menus
    void filterSetMenu(QMenu &menu);    // the stored filters of the user
    void addFilterSets(QMenu &menu);    // only their names
    RowId filterSet = 0;                // the one that the filter was last loaded from or stored as

    // For the panes around the page.
    virtual QString GetHeadText() const { return name(); }
    virtual QString GetInfoText() const; // what the filter lets through
    virtual QString GetStatusText() const { return {}; }
    QString allgSuchText; // the search text in the window's head

    // Tells the window something; without arguments: that commands and texts may be others now.
    void FireInfo(InfoTyp typ = InfoTyp::Allgemein, const Dictionary &values = {});

    void FireSummen(const Totals &totals); // of the selection, to the info palette
    const Totals &lastTotals() const { return m_totals; }

    virtual cFilterBase *GetFilter() { return nullptr; }
    void FireFilter();            // a value of the filter is another one now
    void FireRefresh(bool later); // loads the list again in a moment; later: the user may still be typing
    bool IsLiveSearch() const;
    void LoadFilter();
    void SaveFilter();

    // Something was saved elsewhere: at once when the page is visible, else as soon as it is shown again.
    void UpdateContent();
    void UpdateList(RowId row, int editMode);
    virtual void catchUp(); // by itself: a filter that the user is still choosing waits for him

    bool isUpdateListTodo() const; // the filter has changed since the list was loaded

    std::shared_ptr<cPropertyList> GetPrefList() const { return pList; } // of this page and firm

    // Before its window closes. False: the user goes on with what he was entering on the page.
    virtual bool mayClose() { return true; }

    // A page can be covered by another one, in which a record is edited; the window serves the one in front.
    cContentViewContainer &front() { return m_editContent ? m_editContent->front() : *this; }
    void setEditContent(std::unique_ptr<cContentViewContainer> view);
    void CloseEditView(); // when the present event is done

protected:
    const cFilterBase *filter() const { return const_cast<cContentViewContainer *>(this)->GetFilter(); }
    virtual bool offers(ControlEigenschaft) const { return false; }
    virtual bool SelectCommand(ControlEigenschaft, const QVariant &) { return false; }

    virtual void updateContent() {}                                                // loads everything again
    virtual void updateList(const std::vector<SavedRecord> &) { updateContent(); } // since it was last seen
    virtual void showSaved(const SavedRecord &) {} // the last one, when the page is shown again
    virtual void ChangeViewStatus() {}             // the page was shown, or is hidden now
    virtual void ShowEditView() {}                 // it was covered, or isn't any more

    void resizeEvent(QResizeEvent *event) override;

private:
    friend class wContentWindow;
    Totals m_totals;
    void useFilterSet(RowId set); // 0: everything that isn't filtered

    const Kind &m_kind;
    iQueryContext m_context;
    std::vector<SavedRecord> m_updates;
    bool m_contentIsOld = false;
    std::unique_ptr<cContentViewContainer> m_editContent;
};
