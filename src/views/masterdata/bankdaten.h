// Shows what follows from the bank details of a firm or driver, to be taken over or not.
#pragma once

#include "business/masterdata/sepa.h"
#include "ui/controls.h"
#include "ui/window.h"

// For the button beside the fields; true when the details are new ones that the user accepted.
bool ConvertSepaFromFields(cSEPAContentValues &details, Country country);

class wBankdaten : public cWindowModal {
public:
    wBankdaten(const cSEPAContentValues &details, const QString &message, const QString &remarks,
               bool canBeTaken);
    bool taken = false;

    bLabel LMeldung, LHinweise;
    bLabel LKonto, LBlz, LIban, LBic, LBank;
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"Übernehmen"_s};

private:
    bLabel m_icon;
};
