// The bookings of a trip as accounting takes them, each against one account that settles them all.
#pragma once

#include "business/trips/reise.h"

class Konten;

struct Buchungsexport {
    enum BuDatum { Reiseende, Exporttag, Eingabe };

    int buDatum = Reiseende;
    QString buDatumEingabe;                           // as people write it
    bool buBelegdatum = false, buBelegnummer = false; // lines of receipts have the receipt's own
    QString buText; // what is added to the text, as "Reisetitel,Reisenummer,Reisender,Notiz"

    // The texts of an exported line by the names of their fields.
    Dictionary ConvertForExport(const cBuchungsliste &line, const cReise &trip, const Konten &accounts) const;
};
