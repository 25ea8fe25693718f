// Edits a user: who he is, his password and, for the administrator, what he may do.
#pragma once

#include "business/users/benutzer.h"
#include "content/recordeditor.h"
#include "views/settings/zugriffsrechte.h"

class wBenutzerBearbeiten : public RecordEditor<cBenutzer> {
public:
    explicit wBenutzerBearbeiten(const EditorCall &call);

    bTabPanel TPBereiche;
    bTextField EFBenutzername, EFNamenszeichen, EFAbteilung, EFFunktion, EFTelefon, EFEmail;
    bPopupMenu PMGeschlecht;
    bCheckBox CBKennwortLogin{u"Anmeldung mit Kennwort"_s};
    bTextField EFKennwort, EFWiederholung;
    bLabel STHinweis;
    bTextArea EFSignaturText;
    cZugriffsrechte Zugriffsrechte;

private:
    bool loadRecord(RowId id, ErrorList &errors) override;
    void GetFields() override;
    void SetFields() override;
    void checkPassword();
};
