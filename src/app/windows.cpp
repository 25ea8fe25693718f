#include "app/windows.h"

#include "masterdata/firmenverwaltung.h"
#include "settings/benutzerverwaltung.h"

void OpenWindow(Content window)
{
    if (window == Content::Benutzer)
        openOnce<wBenutzerverwaltung>();
    else if (window == Content::Firmen)
        openOnce<wFirmenverwaltung>();
}
