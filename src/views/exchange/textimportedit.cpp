#include "views/exchange/textimportedit.h"

cTextImportEdit::cTextImportEdit(const PageCall &call) : DefinitionPage(call)
{
    for (const ControlEigenschaft command : {cmd_add, cmd_update})
        commands[command].offered = [this] { return isList(); };
    commands.add({.caption = u"Importieren..."_s,
                  .rows = ListCommand::One,
                  .action = [this] { openAlone(); },
                  .group = 3});
    Handler.ImportAuswahlChange = NewStep;
    PBForward.NewAction = [this] { Forward(); };
    PBBackward.NewAction = [this] { Backward(); };
}

Item cTextImportEdit::framed(QWidget &list)
{
    return importStepsItem({{u"Einstellungen"_s, flush(column({fill(list)}))}});
}

bool cTextImportEdit::offers(ControlEigenschaft command) const
{
    return command == cmd_actionMenu ? isList() || isReview() : DefinitionPage::offers(command);
}

void cTextImportEdit::actionMenu(QMenu &menu)
{
    isList() ? DefinitionPage::actionMenu(menu) : Handler.fillMenu(menu);
}

QString cTextImportEdit::GetStatusText() const
{
    return isReview() ? Handler.GetStatusText() : DefinitionPage::GetStatusText();
}

void cTextImportEdit::EnableToolButtons()
{
    PBForward.setText(isList() ? u"Weiter"_s : u"Importieren"_s);
    PBForward.setEnabled(isList() ? LBBrowser.SelCount() == 1
                                  : isReview() && Handler.SelectImportCount() > 0);
    PBBackward.setEnabled(isReview() || isLog());
}

void cTextImportEdit::Forward()
{
    if (isList())
        showRows(*this, LBBrowser.GetRowID());
    else
        importRows(*this);
}

void cTextImportEdit::Backward()
{
    if (isLog() && Handler.LBBrowser.ListCount() > 0)
        return showReview();
    if (!mayClose())
        return;
    Handler.clear();
    showList();
}

// Without the list of definitions, which comes back afterwards.
void cTextImportEdit::openAlone()
{
    const RowId definition = LBBrowser.GetRowID();
    setEditContent(create({*findPage(Content::ImportTextInhalt), CreateQueryContext()}));
    if (!front().CmdAction(cmd_showRecord, definition))
        setEditContent(nullptr);
}
