#include "views/masterdata/bankdaten.h"

#include "core/session.h"
#include "ui/style.h"

bool ConvertSepaFromFields(cSEPAContentValues &details, Country country)
{
    cSEPAContentValues found = details;
    ErrorList errors;
    const bool valid = mSEPAConvert::ConvertForSEPA(found, country, errors);
    if (found == cSEPAContentValues()) {
        Session::current().showAlert(
            u"Es wurden keine gültigen Bankdaten erkannt, die Aktualisierung ist daher nicht möglich!"_s);
        return false;
    }
    const bool isNew = found != details;
    wBankdaten dialog(found,
                      valid && !isNew ? u"Die Daten sind unverändert, es ist keine Übername nötig!"_s
                                      : u"Achtung, bitte überprüfen Sie die Angaben. Die Berechnung kann zu "
                                        "unrichtigen Angaben führen!"_s,
                      cErrorLog::LogToString(errors).replace(u'\r', u'\n'), valid && isNew);
    dialog.runModal();
    if (dialog.taken)
        details = found;
    return dialog.taken;
}

wBankdaten::wBankdaten(const cSEPAContentValues &details, const QString &message, const QString &remarks,
                       bool canBeTaken)
    : cWindowModal(u"Bankdaten aktualisieren"_s),
      LMeldung(message),
      LHinweise(remarks),
      LKonto(details.valueBankKontoNr),
      LBlz(details.valueBankBLZ),
      LIban(details.valueBankIBAN),
      LBic(details.valueBankBIC),
      LBank(details.valueBankname)
{
    m_icon.setPixmap(icon(u"dialog-warning"_s).pixmap(64));
    LMeldung.setWrapping(true);
    LHinweise.setWrapping(true);
    if (!canBeTaken)
        PBOK.setCaption(u"OK"_s);
    PBOK.setDefault(true);
    (canBeTaken ? PBCancel : PBOK).setCancel(true);
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this, canBeTaken] {
        taken = canBeTaken;
        close();
    };
    setLayout(column({
        row({column({m_icon, stretch()}), space(),
             fill(column({LMeldung, space(),
                          form({{u"Konto:"_s, LKonto},
                                {u"BLZ:"_s, LBlz},
                                {u"IBAN:"_s, LIban},
                                {u"BIC:"_s, LBic},
                                {u"Bank:"_s, LBank}}),
                          space(), LHinweise}))}),
        space(),
        row({stretch(), PBCancel, PBOK}),
    }));
    LHinweise.setVisible(!remarks.isEmpty());
    PBCancel.setVisible(canBeTaken);
    setMinimumWidth(520);
    PBOK.setFocus();
}
