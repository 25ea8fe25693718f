// The firm's standard currency, which stays once the firm is stored, and its number at the tax office.
#pragma once

#include "content/paneeditor.h"
#include "records/firma.h"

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
