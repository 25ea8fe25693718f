// A stored definition of a text export.
#pragma once

#include "business/exchange/textdefinition.h"
#include "business/trips/buchungsexport.h"

class cExport : public cTextDefinition, public Buchungsexport {
public:
    explicit cExport(const iQueryContext &context) : cTextDefinition(context)
    {
        sepSatz = CRLF;
        plattform = mString::Utf8;
    }
    bool feldnamen = false;        // in the first line
    bool fbFormatDateTime = false; // journeys with the time of day

    const FieldTable &fields() const override;
    TextDirection direction() const override { return TextDirection::Written; }
};
