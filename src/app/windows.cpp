#include "app/windows.h"

#include "settings/benutzerverwaltung.h"

void OpenWindow(Content window)
{
    if (window == Content::Benutzer)
        openOnce<wBenutzerverwaltung>();
}

void openFirmManagement()
{
    OpenWindow(Content::Benutzer);
}
