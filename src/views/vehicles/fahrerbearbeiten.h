// Edits a driver or traveller: address, bank, and the flat rates that he gets instead of the country's.
#pragma once

#include "business/vehicles/fahrer.h"
#include "content/nummernfeld.h"
#include "content/recordeditor.h"
#include "views/masterdata/bankfelder.h"

class wFahrerBearbeiten : public RecordEditor<cFahrer> {
public:
    explicit wFahrerBearbeiten(const EditorCall &call);

    bTabPanel TP1;
    bTextField EFMatchcode;
    bRadioButton RBAngestellter{u"Angestellte(r)"_s, true}, RBUnternehmer{u"Unternehmer(in)"_s};
    cContainerControl Person; // the first page
    FieldMenus felder{Person};
    bLabel FLPersNr{u"PersonalNr (Manuell):"_s};
    cNummernFeld EFPersNr{felder, FLPersNr, u"EFPersNr"_s};
    bComboBox CBXAnrede;
    bPopupMenu PMGeschlecht;
    bTextField EFVorname, EFNachname, EFZusatz, EFStrasse, EFStrasseNr, EFPlz, EFOrt;
    bComboBox CBXLand;
    bTextField EFPostfachPlz, EFPostfachNr;
    bCheckBox CBPostfachVerwenden{u"Postfach verwenden"_s};
    bTextField EFTelefon, EFTelefax, EFEmail;
    bTextArea EFNotizen;
    BankFields Bank;
    bTextField EFBankInhaber;
    cTextFieldCurrency EFUebersteuerungUEP, EFUebersteuerungVP, EFUebersteuerungKMP;

protected:
    void GetFields() override;
    void SetFields() override;
    RowId saveRecord(ErrorList &errors) override;

private:
    void bindFields();
    void placeFields();
    void EnableEditFields();

    void genderFollows();
    void placeFollows();
    void showTitle();

    RadioGroup m_status{{RBAngestellter, cFahrer::Angestellter}, {RBUnternehmer, cFahrer::Unternehmer}};
};
