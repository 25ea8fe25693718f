// The bookings of a trip as accounting takes them, each against one account that settles them all.
#pragma once

#include "business/receipts/exportbuchung.h"
#include "business/trips/reise.h"

class Konten;

// The name of the counter account that the bookings of the firm need, when it is missing or has no number.
QString fehlendesGegenkonto(const iQueryContext &context, ErrorList &errors);

// As the accounting suite shows a trip.
QString referenzOf(const QString &reiseNr);

struct Buchungsexport {
    enum BuDatum { Reiseende, Exporttag, Eingabe };

    int buDatum = Reiseende;
    QString buDatumEingabe;                           // as people write it
    bool buBelegdatum = false, buBelegnummer = false; // lines of receipts have the receipt's own
    QString buText; // what is added to the text, as "Reisetitel,Reisenummer,Reisender,Notiz"

    // Lines of one trip, each as a booking.
    std::vector<cExportBuchung> ConvertForExport(const std::vector<cBuchungsliste> &lines, const cReise &trip,
                                                 const Konten &accounts) const;
};
