// Journeys that another logbook program exported as XML, as the text import takes them: in columns.
#pragma once

#include "core/errors.h"
#include "database/context.h"

#include <QDate>
#include <QStringList>
#include <optional>

struct FahrtenXml {
    // What a receipt record is made of. Its currency is the firm's standard one.
    struct Beleg {
        QString belegNr, waehrung;
        QString zahlungsart = u"Sonstige Zahlungsarten"_s;
        QDate datum;
        QString belegtext;
        double betrag = 0;
        QString steuersatz;
        double menge = 0; // of fuel
        QString einheit;
    };
    struct Fahrt {
        QStringList werte; // a text for each column
        QList<Beleg> belege;
    };

    QStringList spalten; // in the order of the first journey; what only others have comes last
    QList<Fahrt> fahrten;
};

namespace mLookupAndFormat {

// Nothing when it can't be read; an empty file says nothing about it. The receipts are numbered behind those
// of the firm, and not stored.
std::optional<FahrtenXml> ReadImportFileXML(const iQueryContext &context, const QByteArray &content,
                                            ErrorList &errors, bool withReceipts);

} // namespace mLookupAndFormat
