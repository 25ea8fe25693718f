// The firm itself: its address, how to reach it, its colour, and its bank.
#pragma once

#include "content/paneeditor.h"
#include "masterdata/bankfelder.h"
#include "records/firma.h"
#include "ui/selectcolor.h"

class cFirmPaneFirma : public EditorPane<cFirma> {
public:
    explicit cFirmPaneFirma(const RecordEditor<cFirma> &editor);

    bTabPanel TPFirma;

    bTextField EFName, EFZusatz, EFGF, EFStrasse, EFPlz, EFOrt;
    bPopupMenu PMLand, PMBundesland; // the canton
    bCanvas CVSLand;                 // the country's flag
    bTextField EFTelefon, EFTelefax, EFEmail, EFInternet, EFHRG, EFHRNR;
    cSelectColor BPFarbe;

    BankFields Bank{[this] { return PMLand.currentText(); }};

protected:
    void GetFields() override;

private:
    void EnableEditFields();
    void followCountry();
    void SelectCompanyColor();
};
