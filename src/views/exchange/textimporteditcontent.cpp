#include "views/exchange/textimporteditcontent.h"

cTextImportEditContent::cTextImportEditContent(const PageCall &call) : cContentViewContainer(call)
{
    Handler.ImportAuswahlChange = NewStep = [this] {
        EnableToolButtons();
        FireInfo();
    };
    PBForward.NewAction = [this] { Forward(); };
    PBBackward.NewAction = [this] { Backward(); };
}

void cTextImportEditContent::ContentInit()
{
    setLayout(flush(importStepsItem()));
    showStep(0);
    initialized = true;
}

bool cTextImportEditContent::offers(ControlEigenschaft command) const
{
    return isReview() && (command == cmd_showRecord || command == cmd_actionMenu);
}

bool cTextImportEditContent::SelectCommand(ControlEigenschaft command, const QVariant &parameter)
{
    return command == cmd_showRecord && showRows(*this, parameter.toLongLong());
}

void cTextImportEditContent::EnableToolButtons()
{
    const bool isOver = isLog() && !isBuchungOffen();
    PBForward.setText(isOver ? u"Beenden"_s : u"Importieren"_s);
    PBForward.setEnabled(isOver || (isReview() && isBuchungOffen()));
    PBBackward.setText(isReview() ? u"Abbrechen"_s : u"Zurück"_s);
    PBBackward.setEnabled(isReview() || (isLog() && isBuchungOffen()));
}

void cTextImportEditContent::Forward()
{
    if (isReview())
        importRows(*this);
    else
        close();
}

void cTextImportEditContent::Backward()
{
    if (!isReview())
        showReview();
    else if (!isBuchungOffen() || confirmDiscard())
        close();
}

void cTextImportEditContent::close()
{
    if (auto *host = dynamic_cast<cContentViewContainer *>(parentWidget()))
        host->CloseEditView();
}
