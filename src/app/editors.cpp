// What opens when a record is created, edited or copied, by its kind.
#include "app/editors.h"

#include "masterdata/kostenstellebearbeiten.h"

void registerEditors()
{
    addRecordEditor<wKostenstelleBearbeiten>(Content::Kostenstellen);
}
