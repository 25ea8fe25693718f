#include "app/windows.h"

#include "app/quitting.h"
#include "core/session.h"
#include "views/masterdata/firmenverwaltung.h"
#include "views/settings/benutzerverwaltung.h"

#include <QTimer>

// Whoever closes the last window wants to quit. It stays, for he may think again.
static bool quitsInstead(bool quitting)
{
    const bool isLast = !quitting && cWindowDokument::windows().size() == 1;
    if (isLast)
        QTimer::singleShot(0, qApp, [] { quitProgram(); });
    return isLast;
}

void OpenWindow(Content window)
{
    if (window == Content::Benutzer || !Session::current().isLoggedIn())
        openOnce<wBenutzerverwaltung>();
    else if (window == Content::Firmen)
        openOnce<wFirmenverwaltung>().NewCancelClose = quitsInstead;
}

void keepWindowOpen()
{
    if (!isQuitting() && Session::current().isLoggedIn() && cWindowDokument::windows().isEmpty() &&
        !QApplication::activeModalWidget())
        OpenWindow(Content::Firmen);
}
