#include "content/listpage.h"

#include "content/editors.h"
#include "core/text.h"
#include "ui/messages.h"

ListPageBase::ListPageBase(const iQueryContext &context, Access area, const Noun &noun,
                           std::unique_ptr<ListRows> rows)
    : cContentViewContainer(context),
      m_area(area),
      m_noun(noun),
      m_rows(std::move(rows))
{
    using enum PageCommand::Rows;
    const auto open = [this](int sign) { return [this, sign] { openRecord(sign * LBBrowser.GetRowID()); }; };
    commands = {
        {cmd_add, u"Neu..."_s, Always, open(0), Right::Neu},
        {cmd_edit, u"Bearbeiten..."_s, One, open(1), Right::Aendern, {}, 1},
        {cmd_duplicate, u"Duplizieren..."_s, One, open(-1), Right::Neu, {}, 1},
        {cmd_delete, u"Löschen..."_s, Some, [this] { deleteSelected(); }, Right::Loeschen, One, 1},
        {cmd_update, u"Aktualisieren"_s, Always, [this] { load(); }, {}, {}, 2},
    };

    LBBrowser.setFrameShape(QFrame::NoFrame);
    setLayout(column({fill(LBBrowser)}));
    layout()->setContentsMargins({});

    LBBrowser.NewChange = [this] { FireInfo(); };
    LBBrowser.NewGotFocus = [this] {
        if (selectsOnFocus && LBBrowser.SelCount() == 0)
            LBBrowser.setListIndex(0);
    };
    LBBrowser.NewDoubleClick = [this](const Mouse &) { CmdAction(cmd_edit); };
    LBBrowser.NewConstructContextualMenu = [this](QMenu &menu) { actionMenu(menu); };
    LBBrowser.NewCommand = [this](RowCommand key) {
        static const std::map<RowCommand, ControlEigenschaft> ofKeys{
            {RowCommand::Edit, cmd_edit},
            {RowCommand::EditSeveral, cmd_editSeveral},
            {RowCommand::Delete, cmd_delete},
            {RowCommand::Duplicate, cmd_duplicate},
        };
        return CmdAction(ofKeys.at(key));
    };
}

void ListPageBase::ContentInit()
{
    LBBrowser.PrefLoad(GetPrefList());
    initialized = true;
}

// Loading

void ListPageBase::load()
{
    FireInfo(InfoTyp::Laden);
    ErrorList errors;
    readRows(errors);
    search();
    LBBrowser.reload();
    FireInfo(InfoTyp::Geladen);
    if (!errors.isEmpty())
        Session::current().showErrors(errors);
}

// Leaves the rows that have the text in one of their cells.
void ListPageBase::search()
{
    if (allgSuchText.isEmpty())
        return;
    const int columns = int(m_rows->columns().size());
    std::vector<int> found;
    for (int row = 0; row < m_rows->size(); ++row) {
        for (int column = 1; column < columns; ++column) {
            if (!containsText(m_rows->cell(row, column).plainText(), allgSuchText))
                continue;
            found.push_back(row);
            break;
        }
    }
    m_rows->reorder(found);
}

// Commands

bool ListPageBase::isOffered(const PageCommand &command, PageCommand::Rows rows) const
{
    const int selected = LBBrowser.SelCount();
    const bool fits =
        rows == PageCommand::Always || (rows == PageCommand::Listed && LBBrowser.ListCount() > 0) ||
        (rows == PageCommand::One && selected == 1) || (rows == PageCommand::Some && selected > 0) ||
        (rows == PageCommand::Several && selected > 1);
    return fits && (!command.offered || command.offered());
}

bool ListPageBase::offers(ControlEigenschaft wanted) const
{
    if (wanted == cmd_actionMenu || wanted == cmd_searchText)
        return true;
    for (const PageCommand &command : commands)
        if (command.command == wanted)
            return isOffered(command, command.rows);
    return false;
}

bool ListPageBase::SelectCommand(ControlEigenschaft wanted, const QVariant &)
{
    for (const PageCommand &command : commands) {
        if (command.command != wanted)
            continue;
        run(command);
        return true;
    }
    return false;
}

void ListPageBase::run(const PageCommand &command)
{
    if (!command.right || AccessOK(command.area.value_or(m_area), *command.right))
        command.action();
}

void ListPageBase::actionMenu(QMenu &menu)
{
    int group = 0;
    for (const PageCommand &command : commands) {
        if (command.caption.isEmpty() || !isOffered(command, command.rowsInMenu.value_or(command.rows)))
            continue;
        if (std::exchange(group, command.group) != command.group)
            menu.addSeparator();
        menu.addAction(command.caption, this, [this, &command] { run(command); });
    }
}

void ListPageBase::openRecord(RowId id)
{
    const auto closed = openEditor(bereichIdent(), CreateQueryContext(), id, this);
    if (closed->resultButton == cDialogParams::Ok)
        LBBrowser.SelectViaRowID(closed->rowID);
    LBBrowser.setFocus();
}

std::vector<RowId> ListPageBase::selectedIds() const
{
    std::vector<RowId> ids;
    for (const int row : LBBrowser.selectedRows())
        ids.push_back(LBBrowser.GetRowID(row));
    return ids;
}

void ListPageBase::deleteSelected()
{
    std::vector<RowId> ids = selectedIds();
    Question question =
        DeleteConfirm(u"Möchten Sie "_s + m_noun.selected(int(ids.size())) + u" endgültig löschen?"_s);
    if (!deleteNote.isEmpty())
        question.explanation = deleteNote;
    if (Session::current().ask(question) != Answer::Ok)
        return;
    beforeDelete(ids);
    deleteRows(ids, {m_noun.many + u" löschen..."_s, u"Noch zu löschende Objekte: "_s,
                     u"Ein oder mehrere "_s + m_noun.many + u" konnten nicht gelöscht werden!"_s});
    LBBrowser.SelectNone();
    changed(GetFirmaID(), bereichIdent());
}
