// Journeys that another logbook program exported as XML, as the text import takes them: in columns.
#pragma once

#include "core/errors.h"

#include <QStringList>
#include <optional>

struct FahrtenXml {
    struct Beleg {
        QDate datum;
        QString text = u"Sonstige Belege"_s;
        double betrag = 0;
        bool mitVorsteuer = false;
        double liter = 0; // of fuel
    };
    struct Fahrt {
        QStringList werte; // a text for each column
        QList<Beleg> belege;
    };

    QStringList spalten; // in the order of the first journey; what only others have comes last
    QList<Fahrt> fahrten;
};

namespace mLookupAndFormat {

// Nothing when it can't be read; an empty file says nothing about it.
std::optional<FahrtenXml> ReadImportFileXML(const QByteArray &content, ErrorList &errors);

} // namespace mLookupAndFormat
