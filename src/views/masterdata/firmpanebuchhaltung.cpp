#include "views/masterdata/firmpanebuchhaltung.h"

#include "business/firm/waehrung.h"
#include "rules/rules.h"

cFirmPaneBuchhaltung::cFirmPaneBuchhaltung(const RecordEditor<cFirma> &editor) : EditorPane(editor)
{
    bind(COBWaehrung, &cFirma::waehrung);
    bind(EFUStIDNr, &cFirma::ustIDNummer);
    EFUStIDNr.setAccessibleName(u"Umsatzsteuer-Nummer"_s); // its label follows the country
    TPBuchhaltung.addPage(u"Buchhaltung"_s, form({{u"Standardwährung:"_s, chars(COBWaehrung, 8)},
                                                  {FLUStIDNr, atLeast(EFUStIDNr, 24)}}));
    setLayout(column({fill(TPBuchhaltung)}));
    COBWaehrung.NewLostFocus = [this] { COBWaehrung.setText(COBWaehrung.text().toUpper()); };
}

void cFirmPaneBuchhaltung::GetFields()
{
    ErrorList errors; // without the codes they can still be typed
    if (context().IsContextOK())
        COBWaehrung.SetList(menu<cWaehrung>(context(), errors));
    COBWaehrung.setEnabled(record().isNew());
    FLUStIDNr.setText(QString::fromUtf16(rulesOf(countryOf(record().faLand)).taxNumber));
    EditorPane::GetFields();
}
