#include "content/listpage.h"

#include "content/batcheditor.h"
#include "content/editors.h"

ListPageBase::ListPageBase(const iQueryContext &context, Access area, const Noun &noun,
                           std::unique_ptr<ListRows> rows)
    : cContentViewContainer(context),
      m_noun(noun),
      m_rows(std::move(rows)),
      commands(LBBrowser, area, context.GetFirmaID())
{
    using enum ListCommand::Rows;
    const bool many = noun.quantity == Noun::Numerous;
    const auto open = [this](int sign) { return [this, sign] { openRecord(sign * LBBrowser.GetRowID()); }; };
    commands.add({cmd_add, u"Neu..."_s, Always, open(0), Right::Neu});
    commands.add({cmd_edit, u"Bearbeiten..."_s, One, open(1), Right::Aendern, {}, !many});
    commands.add({cmd_duplicate, u"Duplizieren..."_s, One, open(-1), Right::Neu, {}, !many});
    commands.add({cmd_delete, u"Löschen..."_s, Some, [this] { deleteSelected(); }, Right::Loeschen,
                  many ? Some : One, 1});
    commands.add({cmd_update, u"Aktualisieren"_s, Always, [this] { load(); }, {}, {}, 2});
    commands.NewChange = [this] {
        if (m_details && m_details->isVisibleTo(this))
            showDetails();
        FireInfo();
    };

    LBBrowser.setFrameShape(QFrame::NoFrame);
    setLayout(column({fill(LBBrowser)}));
    layout()->setContentsMargins({});

    LBBrowser.NewGotFocus = [this] {
        if (selectsOnFocus && LBBrowser.SelCount() == 0)
            LBBrowser.setListIndex(0);
    };
}

void ListPageBase::ContentInit()
{
    LBBrowser.PrefLoad(GetPrefList());
    initialized = true;
}

void ListPageBase::load()
{
    FireInfo(InfoTyp::Laden);
    ErrorList errors;
    readRows(errors);
    LBBrowser.reload();
    if (std::exchange(m_searched, allgSuchText) != allgSuchText)
        showFound();
    FireInfo(InfoTyp::Geladen);
    Session::current().showErrors(errors);
}

// From the top, or where the selected record is now.
void ListPageBase::showFound()
{
    if (LBBrowser.SelCount() > 0)
        return LBBrowser.scrollTo(LBBrowser.currentIndex());
    LBBrowser.setCursor(-1);
    LBBrowser.scrollToTop();
}

// Details

void ListPageBase::setDetails(QWidget &pane, const QString &positionSetting)
{
    m_details = &pane;
    m_positionSetting = positionSetting;
    delete layout();
    SP1.setAreas(LBBrowser, pane, true);
    SP1.setMinimumAreas(150, 120);
    setLayout(column({fill(SP1)}));
    layout()->setContentsMargins({});
    pane.hide();
    SP1.NewSplitterMoved = [this] { pList->SetInteger(m_positionSetting, SP1.Position()); };
}

// Only now the page has its height.
void ListPageBase::showEvent(QShowEvent *event)
{
    cContentViewContainer::showEvent(event);
    if (!std::exchange(m_wasShown, true))
        placeDetails();
}

void ListPageBase::placeDetails()
{
    constexpr int usualHeight = 165;
    if (m_wasShown && offers(details_visible))
        SP1.setPosition(pList->GetInteger(m_positionSetting, SP1.height() - usualHeight));
}

void ListPageBase::showDetailPane(bool visible)
{
    pList->SetBoolean(u"ShowDetailPane"_s, visible);
    m_details->setVisible(visible);
    if (visible) {
        placeDetails();
        showDetails();
    }
    FireInfo();
}

// Commands

bool ListPageBase::offers(ControlEigenschaft command) const
{
    switch (command) {
    case cmd_actionMenu:
    case cmd_searchText:
    case cmd_showRecord:
        return true;
    case cmd_details:
        return m_details;
    case details_visible:
        return m_details && m_details->isVisibleTo(this);
    default:
        return commands.offers(command);
    }
}

bool ListPageBase::SelectCommand(ControlEigenschaft command, const QVariant &parameter)
{
    if (command == cmd_details)
        showDetailPane(parameter.toBool());
    else if (command == cmd_showRecord)
        showRecord(parameter.toLongLong());
    else
        return commands.run(command);
    return true;
}

void ListPageBase::openRecord(RowId id)
{
    const auto closed = openEditor(bereichIdent(), toEdit(page().access, id), CreateQueryContext(), id, this);
    if (closed->resultButton == cDialogParams::Ok) {
        if (id < 0 && !selectsCopy)
            LBBrowser.SelectNone();
        else
            showRecord(closed->rowID);
    }
    LBBrowser.setFocus();
}

void ListPageBase::showRecord(RowId id)
{
    if (!LBBrowser.SelectViaRowID(id)) {
        CmdAction(cmd_searchText, QString());
        LBBrowser.SelectViaRowID(id);
    }
    LBBrowser.setFocus();
}

void ListPageBase::deleteSelected()
{
    std::vector<RowId> ids = LBBrowser.selectedIds();
    if (Session::current().ask(deleteQuestion(int(ids.size()))) != Answer::Ok)
        return LBBrowser.setFocus();
    beforeDelete(ids);
    deleteRows(ids);
    const int first = LBBrowser.ListIndex();
    LBBrowser.SelectNone();
    LBBrowser.setCursor(first);
    changed(GetFirmaID(), bereichIdent());
    for (const Content kind : deletedWith)
        changed(GetFirmaID(), kind);
}

void ListPageBase::changeSelected(BatchEditor &editor, const std::function<void()> &change)
{
    if (LBBrowser.SelCount() == 0 || !editor.ask())
        return;
    change();
    changed(GetFirmaID(), bereichIdent());
}
