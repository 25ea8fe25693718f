#include "content/listpage.h"

#include "content/editors.h"
#include "core/text.h"
#include "ui/messages.h"

ListPageBase::ListPageBase(const iQueryContext &context, Access area, const Noun &noun,
                           std::unique_ptr<ListRows> rows)
    : cContentViewContainer(context),
      m_noun(noun),
      m_rows(std::move(rows)),
      commands(LBBrowser, area, context.GetFirmaID())
{
    using enum ListCommand::Rows;
    const auto open = [this](int sign) { return [this, sign] { openRecord(sign * LBBrowser.GetRowID()); }; };
    commands.add({cmd_add, u"Neu..."_s, Always, open(0), Right::Neu});
    commands.add({cmd_edit, u"Bearbeiten..."_s, One, open(1), Right::Aendern, {}, 1});
    commands.add({cmd_duplicate, u"Duplizieren..."_s, One, open(-1), Right::Neu, {}, 1});
    commands.add({cmd_delete, u"Löschen..."_s, Some, [this] { deleteSelected(); }, Right::Loeschen, One, 1});
    commands.add({cmd_update, u"Aktualisieren"_s, Always, [this] { load(); }, {}, {}, 2});
    commands.NewChange = [this] { FireInfo(); };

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

bool ListPageBase::offers(ControlEigenschaft command) const
{
    return command == cmd_actionMenu || command == cmd_searchText || commands.offers(command);
}

void ListPageBase::openRecord(RowId id)
{
    const auto closed = openEditor(bereichIdent(), CreateQueryContext(), id, this);
    if (closed->resultButton == cDialogParams::Ok && !LBBrowser.SelectViaRowID(closed->rowID)) {
        CmdAction(cmd_searchText, QString()); // which hides what was saved
        LBBrowser.SelectViaRowID(closed->rowID);
    }
    LBBrowser.setFocus();
}

void ListPageBase::deleteSelected()
{
    std::vector<RowId> ids = LBBrowser.selectedIds();
    if (!confirmDelete(m_noun, int(ids.size()), deleteNote))
        return;
    beforeDelete(ids);
    deleteRows(ids, deleteJob(m_noun));
    LBBrowser.SelectNone();
    changed(GetFirmaID(), bereichIdent());
}
