// What is exchanged with the accounting suite. An answer has the uuid of its request.
#pragma once

#include "core/color.h"
#include "core/transfer.h"
#include "core/types.h"

inline const QString transferVersion = u"1.0"_s;

QString newTransferId();

// A firm in a list of firms.
struct cFirmenListe : iQJTransferJSON {
    RowId rowid = 0;
    QString name;
    int kontenplanID = 0;
    int geArt = 0;
    QString glaeubigerID;
    cColor farbe; // does not travel

    cFirmenListe Clone() const; // name and chart: the rest is only received
    const Properties &properties() const override;
    Dictionary Serialize2JSON() const override { return Clone().iQJTransferJSON::Serialize2JSON(); }
};

// One booking; its cTransferLog answers with a status.
struct cTransferBuchung : iQJTransferJSON {
    QString belegNr, bemerkung, benutzer, betragFW, buchungstext, datum, firmaName, gruppe, gruppeNr,
        kennwort, kontoHaben, kontoSoll, kostenstelle1, kostenstelle2, kurs, referenz, reiseNr, rowid, status,
        steuersatz;
    QString uuid = newTransferId();
    QString version = transferVersion;
    QString waehrungFW, year;

    cTransferBuchung Clone() const; // without the status of an earlier transfer
    const Properties &properties() const override;
    Dictionary Serialize2JSON() const override { return Clone().iQJTransferJSON::Serialize2JSON(); }
};

struct cTransferLog : iQJTransferJSON {
    QString msgText, status, uuid = newTransferId(), version = transferVersion;

    const Properties &properties() const override;
};

// Asks for the suite's firms, and answers with them.
struct cTransferFirma : iQJTransferJSON {
    QList<cFirmenListe> firma; // of an answer: CreateJSONArray of its "firma"
    QString uuid = newTransferId(), version = transferVersion;

    const Properties &properties() const override;
    static QList<cFirmenListe> CreateJSONArray(const QVariantList &json); // without what is no firm
};
