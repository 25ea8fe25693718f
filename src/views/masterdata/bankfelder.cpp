/*
 * Carries bank details between the entry fields and the helpers that complete them, asking
 * m_land() for the country at each call so that a changed country counts at once.
 */
#include "views/masterdata/bankfelder.h"

#include "views/masterdata/assistblz.h"
#include "views/masterdata/bankdaten.h"

BankFields::BankFields(std::function<QString()> land) : m_land(std::move(land))
{
    BBIBANBIC.NewAction = [this] { update(); };
}

bool BankFields::SelectBlz(QString &searched)
{
    const PickerCall call{
        .context = iQueryContext(), .field = &EFBankBlz, .text = searched, .searched = &searched};
    const auto bank = wAssistBlz(call, countryOf(m_land())).chooseBank();
    if (!bank)
        return false;
    EFBankBlz.setText(bank->blz);
    // A rowid of 0 comes with a bank that has no record: its code is taken, while name and BIC
    // stay as they were entered.
    if (bank->rowid != 0) {
        EFBankName.setText(bank->bezeichnung);
        EFBankBIC.setText(bank->bic);
    }
    return true;
}

void BankFields::update()
{
    cSEPAContentValues details{EFBankKonto.text(), EFBankBlz.text(), EFBankIBAN.text(), EFBankBIC.text(),
                               EFBankName.text()};
    // details goes in with what the fields hold and comes back completed. On false the fields stay
    // untouched, so a refusal costs the user nothing.
    if (!ConvertSepaFromFields(details, cSEPAContentValues::GetSepaLandValues(m_land())))
        return;
    EFBankKonto.setText(details.valueBankKontoNr);
    EFBankBlz.setText(details.valueBankBLZ);
    EFBankIBAN.setText(details.valueBankIBAN);
    EFBankBIC.setText(details.valueBankBIC);
    EFBankName.setText(details.valueBankname);
}
