// A stored definition of a text import.
#pragma once

#include "business/exchange/textdefinition.h"

class cImport : public cTextDefinition {
public:
    using cTextDefinition::cTextDefinition;
    int startZeile = 1;
    bool archivieren = false; // the file moves into the archive when it has been read
    // Which existing records an import changes.
    bool fahrerErsetzen = false, fzErsetzen = false, fvErsetzen = false, rvErsetzen = false;
    bool landErsetzen = false, pauschaleErsetzen = false;
    QString fbFahrzeug;     // the vehicle of imported journeys, "0" for none
    QString pauschalArt;    // of flat rates, "0" for all kinds
    bool xmlImport = false; // an XML file of journeys,
    bool xmlBelege = true;  // with their receipts

    const FieldTable &fields() const override;
    TextDirection direction() const override { return TextDirection::Read; }
};
