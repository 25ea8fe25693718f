#include "records/access.h"

#include "core/session.h"

bool grantAccess(Access area, RowId, Right, bool showMessage)
{
    const Session &session = Session::current();
    const bool granted = area == Access::Frei || session.isSystemUser || session.userId != 0;
    if (!granted && showMessage)
        session.showError(u"Für die angeforderte Funktion sind Ihre Benutzerrechte nicht ausreichend!"_s);
    return granted;
}
