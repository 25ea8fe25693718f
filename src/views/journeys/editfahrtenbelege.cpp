#include "views/journeys/editfahrtenbelege.h"

cEditFahrtenBelege::cEditFahrtenBelege(const RecordEditor<cFahrt> &editor) : EditorPane(editor)
{
    setLayout(column({fill(CCBeleg)}));
}

void cEditFahrtenBelege::GetFields()
{
    CCBeleg.Form.startAt(GetDatumVon());
    CCBeleg.GetFields(record().belege, editMode() != cDialogParams::Edit);
}

void cEditFahrtenBelege::SetFields()
{
    record().belege = CCBeleg.SetFields(record().deleteBeleg);
}

Belegartwahl cEditFahrtenBelege::GetBelegarten() const
{
    return {.gruppen = cKonto::GetKontoArt(-1)};
}

QDate cEditFahrtenBelege::GetDatumVon() const
{
    const QDate start = record().datumvon.date();
    return start.isValid() ? start : BelegHost::GetDatumVon();
}

void cEditFahrtenBelege::PreCheckBeleg(cBeleg &beleg) const
{
    if (!beleg.datum.isValid())
        beleg.datum = record().datumvon.date();
}
