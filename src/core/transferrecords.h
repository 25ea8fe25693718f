// What is exchanged with the accounting suite. An answer has the uuid of its request.
#pragma once

#include "core/color.h"
#include "core/transfer.h"

#include <QUuid>

inline const QString transferVersion = u"1.0"_s;

inline QString newTransferId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

// A firm in a list of firms.
struct cFirmenListe {
    RowId rowid = 0;
    QString name;
    int kontenplanID = 0;
    int geArt = 0;
    QString glaeubigerID;
    cColor farbe; // does not travel

    cFirmenListe Clone() const { return {.rowid = rowid, .name = name, .kontenplanID = kontenplanID}; }

    static constexpr const char *className = "cFirmenListe";
    static constexpr auto members =
        std::tuple(member("rowid", &cFirmenListe::rowid), member("name", &cFirmenListe::name),
                   member("kontenplanID", &cFirmenListe::kontenplanID), member("geArt", &cFirmenListe::geArt),
                   member("glaeubigerID", &cFirmenListe::glaeubigerID));
};

// The rest is only received.
inline Dictionary Serialize2JSON(const cFirmenListe &firm)
{
    return Serialize2JSON<cFirmenListe>(firm.Clone());
}

// One booking; its cTransferLog answers with a status.
struct cTransferBuchung {
    QString belegNr, bemerkung, benutzer, betragFW, buchungstext, datum, firmaName, gruppe, gruppeNr,
        kennwort, kontoHaben, kontoSoll, kostenstelle1, kostenstelle2, kurs, referenz, reiseNr, rowid, status,
        steuersatz;
    QString uuid = newTransferId();
    QString version = transferVersion;
    QString waehrungFW, year;

    static constexpr const char *className = "cTransferBuchung";
    static constexpr auto members = std::tuple(
        member("belegNr", &cTransferBuchung::belegNr), member("bemerkung", &cTransferBuchung::bemerkung),
        member("benutzer", &cTransferBuchung::benutzer), member("betragFW", &cTransferBuchung::betragFW),
        member("buchungstext", &cTransferBuchung::buchungstext), member("datum", &cTransferBuchung::datum),
        member("firmaName", &cTransferBuchung::firmaName), member("gruppe", &cTransferBuchung::gruppe),
        member("gruppeNr", &cTransferBuchung::gruppeNr), member("kennwort", &cTransferBuchung::kennwort),
        member("kontoHaben", &cTransferBuchung::kontoHaben),
        member("kontoSoll", &cTransferBuchung::kontoSoll),
        member("kostenstelle1", &cTransferBuchung::kostenstelle1),
        member("kostenstelle2", &cTransferBuchung::kostenstelle2), member("kurs", &cTransferBuchung::kurs),
        member("referenz", &cTransferBuchung::referenz), member("reiseNr", &cTransferBuchung::reiseNr),
        member("rowid", &cTransferBuchung::rowid), member("status", &cTransferBuchung::status),
        member("steuersatz", &cTransferBuchung::steuersatz), member("uuid", &cTransferBuchung::uuid),
        member("version", &cTransferBuchung::version), member("waehrungFW", &cTransferBuchung::waehrungFW),
        member("year", &cTransferBuchung::year));
};

// A booking is always sent without the status of an earlier transfer.
inline Dictionary Serialize2JSON(const cTransferBuchung &booking)
{
    Dictionary json = Serialize2JSON<cTransferBuchung>(booking);
    json.set(u"status"_s, QString());
    return json;
}

struct cTransferLog {
    QString msgText, status, uuid = newTransferId(), version = transferVersion;

    static constexpr const char *className = "cTransferLog";
    static constexpr auto members =
        std::tuple(member("msgText", &cTransferLog::msgText), member("status", &cTransferLog::status),
                   member("uuid", &cTransferLog::uuid), member("version", &cTransferLog::version));
};

// Asks for the suite's firms, and answers with them.
struct cTransferFirma {
    QList<cFirmenListe> firma;
    QString uuid = newTransferId(), version = transferVersion;

    static constexpr const char *className = "cTransferFirma";
    static constexpr auto members =
        std::tuple(member("firma", &cTransferFirma::firma), member("uuid", &cTransferFirma::uuid),
                   member("version", &cTransferFirma::version));
};
