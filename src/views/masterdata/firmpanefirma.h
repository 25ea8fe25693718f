// The firm itself: its address, how to reach it, its colour, and its bank.
#pragma once

#include "business/firm/firma.h"
#include "content/paneeditor.h"
#include "ui/selectcolor.h"
#include "views/masterdata/bankfelder.h"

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
    void place();
    void EnableEditFields();
    void followCountry();
    void followPlz();
    void SelectCompanyColor();

    bool m_landIsChosen = false, m_followsPlz = false; // by the user; at this moment
};
