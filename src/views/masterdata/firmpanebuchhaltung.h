// The firm's standard currency, which stays once the firm is stored, and its number at the tax office.
#pragma once

#include "business/firm/firma.h"
#include "content/paneeditor.h"

class cFirmPaneBuchhaltung : public EditorPane<cFirma> {
public:
    explicit cFirmPaneBuchhaltung(const RecordEditor<cFirma> &editor);

    bTabPanel TPBuchhaltung;
    bComboBox COBWaehrung;
    bLabel FLUStIDNr; // depends on the country
    bTextField EFUStIDNr;

protected:
    void GetFields() override;
};
