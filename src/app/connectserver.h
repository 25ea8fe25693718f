// Connects to a cubeSQL server to choose one of its databases, or to copy databases to and from it.
#pragma once

#include "database/server.h"
#include "ui/buttons.h"
#include "ui/listbox.h"
#include "ui/numberfield.h"
#include "ui/window.h"

class wConnectServer : public cWindowModal {
public:
    wConnectServer();

    std::optional<cCubeSQLServerConnection> choose(); // nothing when the user cancelled

    bTabPanel TP1;
    bTextField EFServer, EFAnwender, EFKennwort;
    cTextFieldNum EFPort;
    cPSCanvasButton CBAction{cPSCanvasButton::Action}; // the connections that were used last
    bPushButton PBVerbindung;
    bLabel STStatusServer;
    bBevelButton BBHochladen{u"Datenbank auf Server hochladen..."_s};
    bBevelButton BBHerunterladen{u"Datenbank vom Server herunterladen..."_s};
    bBevelButton BBLoeschen{u"Datenbank auf dem Server löschen..."_s};
    RecordRows<QString> databases;
    bListbox LBDatenbanken{databases};
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};

private:
    void fillRecent(QMenu &menu);
    void setLastConnections(const QStringList &connections);
    void useRecent(const QString &connection);
    void connectOrLeave();
    std::unique_ptr<CubeSQLServer> connected(ErrorList &errors) const;
    void HandleConnection();
    void RefreshDatabasesList();
    void selectionChanged();
    QString selected() const;

    void UploadDatabase();
    void DownloadDatabase();
    void DeleteDatabase();
    void finishTransfer(bool done, const ErrorList &errors);
    void accept();

    std::unique_ptr<CubeSQLServer> m_server; // none while not connected
    cCubeSQLServerConnection m_connection;
    std::optional<cCubeSQLServerConnection> m_result;
};
