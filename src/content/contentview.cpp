/*
 * Holds what pages have in common: commands, the stored filter, and changes that wait while a page
 * is hidden. create() builds a page and loads its filter. Commands then pass through CmdAction(),
 * which asks IsEigenschaft() first and leaves to SelectCommand() what it doesn't handle itself.
 * Changes to a hidden page collect in m_updates or m_contentIsOld until cmd_updatequeue, and
 * FireInfo() carries news to the window.
 */
#include "content/contentview.h"

#include "business/users/filterset.h"
#include "content/pagewindow.h"
#include "core/session.h"
#include "core/settings.h"
#include "filters/filterbase.h"
#include "ui/controls.h"

#include <QTextDocument>
#include <QTimer>

cContentViewContainer::cContentViewContainer(const PageCall &call)
    : m_kind(call.kind),
      m_context(call.context)
{
}

cContentViewContainer::~cContentViewContainer() = default;

std::unique_ptr<cContentViewContainer> cContentViewContainer::create(const PageCall &call)
{
    auto view = call.kind.page(call);
    view->SetPropertys(view->name() + u'_' + QString::number(view->GetFirmaID()));
    // Can't move into the constructor of the base class: there the virtual GetFilter() would still
    // return nullptr.
    view->LoadFilter();
    return view;
}

void cContentViewContainer::showOn(Content page, RowId record) const
{
    if (iPageWindow *window = dokumentContainer())
        window->SendCmd(page, cmd_showRecord, record);
}

iPageWindow *cContentViewContainer::dokumentContainer() const
{
    return dynamic_cast<iPageWindow *>(window());
}

bool cContentViewContainer::IsEigenschaft(ControlEigenschaft command) const
{
    switch (command) {
    case cmd_updatequeue:
        // False when nothing is waiting, so CmdAction() turns the command down and a window can
        // give it each time it shows a page.
        return m_contentIsOld || !m_updates.empty();
    case cmd_livesearch:
        return IsLiveSearch();
    case cmd_showAll:
        return offers(cmd_update);
    case cmd_filterMenu:
        return filter() && !filter()->criteria().isEmpty();
    case cmd_filterSetMenu:
        return filter() && cFilterSet::GetSetsCount(m_context, int(bereichIdent())) > 0;
    default:
        return offers(command);
    }
}

bool cContentViewContainer::CmdAction(ControlEigenschaft command, const QVariant &parameter)
{
    if (!m_context.IsContextOK() || !IsEigenschaft(command))
        return false;
    switch (command) {
    case cmd_showAll:
        // Cleared first, because useFilterSet(0) already ends with loading the list.
        allgSuchText.clear();
        useFilterSet(0);
        return true;
    case cmd_updatequeue: {
        // Both are emptied before the page's functions run, so a FireInfo(Geladen) from them can't
        // clear the records still needed below. A full reload replaces the single updates, but the
        // last record is shown either way: with 4 and 9 waiting, showSaved() gets 9.
        const auto updates = std::exchange(m_updates, {});
        if (std::exchange(m_contentIsOld, false))
            updateContent();
        else if (!updates.empty())
            updateList(updates);
        if (!updates.empty())
            showSaved(updates.back());
        return true;
    }
    case cmd_searchText:
        allgSuchText = parameter.toString();
        return CmdAction(cmd_update);
    case cmd_update:
        FireInfo(InfoTyp::Summen);
        return SelectCommand(command, parameter);
    default:
        return SelectCommand(command, parameter);
    }
}

QString cContentViewContainer::GetInfoText() const
{
    // Forms know several vehicles by that mark.
    return filter() ? filter()->GetFilterText().replace(u"<div>"_s, u"verschiedene"_s) : QString();
}

void cContentViewContainer::FireInfo(InfoTyp typ, const Dictionary &values)
{
    if (typ == InfoTyp::Geladen) {
        // Marks the values that the list now shows, against which isUpdateListTodo() looks for
        // later changes. Waiting changes are dropped, as the load has covered them.
        if (cFilterBase *filter = GetFilter())
            filter->FreezeValues();
        m_updates.clear();
        m_contentIsOld = false;
    }
    if (typ == InfoTyp::Geladen || typ == InfoTyp::Filter)
        SaveFilter();
    if (iPageWindow *window = dokumentContainer())
        window->FireInfo(*this, typ, values);
}

void cContentViewContainer::FireSummen(const Totals &totals)
{
    m_totals = totals;
    FireInfo(InfoTyp::Summen, {{u"Summen"_s, QVariant::fromValue(totals)}});
}

void cContentViewContainer::FireFilter()
{
    FireInfo(InfoTyp::Filter);
    if (IsLiveSearch())
        FireRefresh(true);
}

void cContentViewContainer::FireRefresh(bool later)
{
    if (iPageWindow *window = dokumentContainer())
        window->FireRefresh(later);
}

bool cContentViewContainer::IsLiveSearch() const
{
    switch (kind().art) {
    case ContentArt::Stammdaten:
    case ContentArt::Vorgabe:
        // A page without a filter has nothing to wait for and counts as live here; pages for
        // Eingabe follow the setting alone.
        return !filter() || Settings::FilterLiveSearchEB();
    case ContentArt::Eingabe:
        return Settings::FilterLiveSearchEB();
    case ContentArt::Auswertung:
        return Settings::FilterLiveSearchAB();
    case ContentArt::None:
        break;
    }
    return false;
}

static std::shared_ptr<cPropertyList> filterPrefs(const cContentViewContainer &view)
{
    // Loading and saving share this key. It holds the settings name of the kind and the firm, so
    // for firm 7 it ends in "_Filter_7", and pages of the same kind and firm share one stored
    // filter.
    return GetUserPrefInstance(u"pList_"_s + view.kind().settingsName + u"_Filter_"_s +
                               QString::number(view.GetFirmaID()));
}

void cContentViewContainer::LoadFilter()
{
    if (cFilterBase *filter = GetFilter())
        filter->PrefsLoad(*filterPrefs(*this));
}

void cContentViewContainer::SaveFilter()
{
    if (const cFilterBase *filter = GetFilter())
        filter->PrefsSave(*filterPrefs(*this));
}

void cContentViewContainer::addFilterSets(QMenu &menu)
{
    ErrorList errors;
    menu.setToolTipsVisible(true);
    for (const cFilterSet &set : cFilterSet::GetSets(m_context, errors, int(bereichIdent()))) {
        // The item keeps only the identifier, and a click loads the set afresh in useFilterSet().
        QAction *item = menu.addAction(plainCaption(set.bezeichnung), this,
                                       [this, id = set.GetRowID()] { useFilterSet(id); });
        // Converted to rich text, so that Qt wraps a long description and shows characters such as
        // < literally.
        if (!set.beschreibung.isEmpty())
            item->setToolTip(Qt::convertFromPlainText(set.beschreibung));
    }
    Session::current().showErrors(errors);
}

void cContentViewContainer::filterSetMenu(QMenu &menu)
{
    addFilterSets(menu);
    // Looks at the whole menu, which therefore has to arrive empty for this hint to appear.
    if (menu.isEmpty()) {
        menu.addAction(u"Keine Filtersets vorhanden"_s)->setEnabled(false);
        return;
    }
    menu.addSeparator();
    menu.addAction(u"Filter zurücksetzen"_s, this, [this] { useFilterSet(0); });
}

void cContentViewContainer::useFilterSet(RowId id)
{
    ErrorList errors;
    const auto set = id ? byId<cFilterSet>(m_context, errors, id) : nullptr;
    if (id && !set) // it was deleted elsewhere
        return Session::current().showErrors(errors);
    // Set only once the filter set is known to exist; after a failed load the present filter and
    // its identifier stay.
    filterSet = id;
    if (cFilterBase *filter = GetFilter())
        set ? filter->PrefsLoad(set->propertyList) : filter->ResetFilter();
    // This also saves the filter, and it comes before the update so that the panes know the new
    // one when the list loads.
    FireInfo(InfoTyp::Filter, {{filterSetKey, id}});
    CmdAction(cmd_update);
}

void cContentViewContainer::UpdateContent()
{
    if (isVisible())
        updateContent();
    else
        m_contentIsOld = true;
}

void cContentViewContainer::UpdateList(RowId row, int editMode)
{
    if (isVisible())
        updateList({{row, editMode}});
    else
        m_updates.push_back({row, editMode});
}

void cContentViewContainer::catchUp()
{
    if (!isUpdateListTodo())
        UpdateContent();
}

bool cContentViewContainer::isUpdateListTodo() const
{
    return filter() && (filter()->UndoCount() == 0 || filter()->CheckAenderung());
}

void cContentViewContainer::setEditContent(std::unique_ptr<cContentViewContainer> view)
{
    // Destroys the page that was in front until now, if there was one.
    m_editContent = std::move(view);
    if (m_editContent) {
        // Parent and size come before ContentInit(), because a page finds its window through its
        // parents.
        m_editContent->setParent(this);
        m_editContent->setAutoFillBackground(true);
        m_editContent->setGeometry(rect());
        m_editContent->ContentInit();
        m_editContent->show();
    }
    ShowEditView();
    FireInfo();
}

void cContentViewContainer::CloseEditView()
{
    // The call may come from the covering page itself, which must not be destroyed while its own
    // code is running. With this as context, the timer lapses if the page below goes first.
    QTimer::singleShot(0, this, [this] { setEditContent(nullptr); });
}

void cContentViewContainer::resizeEvent(QResizeEvent *event)
{
    cContainerControl::resizeEvent(event);
    // The covering page is in no layout, so its size has to follow by hand.
    if (m_editContent)
        m_editContent->setGeometry(rect());
}
