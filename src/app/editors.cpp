// What opens when a record is created, edited or copied, by its kind.
#include "app/editors.h"

#include "views/masterdata/firmabearbeiten.h"
#include "views/masterdata/kostenstellebearbeiten.h"
#include "views/masterdata/steuersatzbearbeiten.h"
#include "views/masterdata/waehrungbearbeiten.h"
#include "views/settings/benutzerbearbeiten.h"

void registerEditors()
{
    addRecordEditor<wBenutzerBearbeiten>(Content::Benutzer);
    addEditor(Content::Firmen, editFirma);
    addRecordEditor<wKostenstelleBearbeiten>(Content::Kostenstellen);
    addRecordEditor<wSteuersatzBearbeiten>(Content::Steuersaetze);
    addRecordEditor<wWaehrungBearbeiten>(Content::Waehrungen);
}
