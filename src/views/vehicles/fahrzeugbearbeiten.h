// Edits a vehicle. One that is out of use only takes a date, notes and the way back.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/fieldmenus.h"
#include "content/recordeditor.h"

class wFahrzeugBearbeiten : public RecordEditor<cFahrzeug> {
public:
    explicit wFahrzeugBearbeiten(const EditorCall &call);

    bTextField EFKennzeichen;
    cTextFieldKilometer EFAnfangKmStand;
    cTextFieldDate EFErstzulassung;
    bCheckBox CBHistorisch{u"Historisch"_s};
    bPopupMenu PMArt;
    bRadioButton RBStatusDienst{u"Dienst"_s}, RBStatusPrivat{u"Privat"_s};
    cTextFieldDate EFUebernahmeFirma, EFAbgangFirma;
    bComboBox CBXTyp;
    cContainerControl Technik; // what stands beside it
    FieldMenus felder{Technik};
    bLabel FLFahrgestell{u"Fahrgestell-Nr.:"_s};
    bTextField EFFahrgestell, EFBrief;
    cTextFieldNumAdvanced EFLeistung, EFHubraum;
    bComboBox CBXKraftstoff;
    bTextField EFTypengenehmigung;
    cTextFieldNumAdvanced EFGesamtgewicht, EFNutzlast, EFReifendruck;
    cTextFieldDate EFLetzterTuev, EFTuev;
    bTextArea EFNotizen;
    bPushButton PBAttachment;

protected:
    void GetFields() override;
    bool loadRecord(RowId id, ErrorList &errors) override;
    bool confirmSave() override;
    RowId saveRecord(ErrorList &errors) override;
    QWidget *missing() override;

private:
    void bindFields();
    void placeFields();
    void EnableEditFields();

    RadioGroup m_status{{RBStatusDienst, cFahrzeug::Dienst}, {RBStatusPrivat, cFahrzeug::Privat}};
    bool m_hasFahrgestell = false, m_hasFahrten = false; // as it was loaded
};
