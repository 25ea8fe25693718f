// What opens when a record is created, edited or copied, by its kind.
#include "app/editors.h"

#include "masterdata/firmabearbeiten.h"
#include "masterdata/kostenstellebearbeiten.h"
#include "masterdata/steuersatzbearbeiten.h"
#include "masterdata/waehrungbearbeiten.h"
#include "settings/benutzerbearbeiten.h"

void registerEditors()
{
    addRecordEditor<wBenutzerBearbeiten>(Content::Benutzer);
    addEditor(Content::Firmen, editFirma);
    addRecordEditor<wKostenstelleBearbeiten>(Content::Kostenstellen);
    addRecordEditor<wSteuersatzBearbeiten>(Content::Steuersaetze);
    addRecordEditor<wWaehrungBearbeiten>(Content::Waehrungen);
}
