// A stored definition of a text export.
#pragma once

#include "business/exchange/textdefinition.h"

class cExport : public cTextDefinition {
public:
    enum BuDatum { Reiseende, Exporttag, Eingabe };

    using cTextDefinition::cTextDefinition;
    bool feldnamen = false;        // in the first line
    bool fbFormatDateTime = false; // journeys with the time of day
    // of bookings
    int buDatum = Reiseende;
    QString buDatumEingabe;
    bool buBelegdatum = false, buBelegnummer = false; // lines of receipts have the receipt's own
    QString buText; // what is added to the text, as "Reisetitel,Reisenummer,Reisender,Notiz"

    const FieldTable &fields() const override;
};
