// Journeys that another logbook program exported as XML, as the text import takes them: in columns.
#pragma once

#include "business/receipts/beleg.h"

struct FahrtenXml {
    struct Fahrt {
        QStringList werte; // a text for each column
        Belege belege;     // new ones of the firm, numbered behind those that it has
    };

    QStringList spalten; // in the order of the first journey; what only others have comes last
    QList<Fahrt> fahrten;
};

namespace mLookupAndFormat {

// Nothing when it can't be read; an empty file says nothing about it.
std::optional<FahrtenXml> ReadImportFileXML(const iQueryContext &context, const QByteArray &content,
                                            ErrorList &errors, bool withReceipts);

} // namespace mLookupAndFormat
