#include "database/reconnect.h"

#include "core/datetime.h"
#include "core/log.h"
#include "core/session.h"
#include "core/settings.h"
#include "database/server.h"

static void quitWithoutServer(ErrorList &errors)
{
    mDebugFunctions::CrashInfoAddLine(u"Datenbankverbindung verloren"_s);
    fail(errors,
         u"Die Verbindung zum Datenbankserver ging verloren und konnte nicht wiederhergestellt werden!"_s);
    fail(errors, u"Das Programm muss beendet werden."_s);
    Session &session = Session::current();
    session.emergencyExit = true;
    diagnostic(u"Reconnect Fails Aufruf ErrorDialog"_s);
    session.showErrors(errors);
    diagnostic(u"Reconnect Fails Aufruf ErrorDialog durch"_s);
    session.quitEmergency();
}

bool CheckDBConnect(Database &database)
{
    auto *server = dynamic_cast<CubeSQLServer *>(&database);
    // A new connection within a transaction would keep what follows without what came before: it fails
    // instead.
    if (!server || server->inTransaction() || server->execute(u"PING"_s) || !server->ReconnectRecommed())
        return true;
    if (!Settings::AutoReconnect())
        return true;

    systemLog(LogNotice, u"Server-Connection lost: trying re-connect..."_s);
    ErrorList errors;
    if (server->connect(errors) && server->openDatabase(errors)) {
        systemLog(LogNotice, u"...re-connect ok!"_s);
        server->lastReconnect = mDateTime::GetCurrentDateTime();
        return true;
    }
    systemLog(LogNotice, u"...re-connect fails!"_s);
    quitWithoutServer(errors);
    return false;
}
