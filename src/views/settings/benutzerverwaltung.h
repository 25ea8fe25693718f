// The users of the database. Each may look at them and edit himself; the rest is for the administrator.
#pragma once

#include "business/users/benutzer.h"
#include "content/listcommands.h"
#include "ui/buttons.h"
#include "ui/windowdokument.h"

class wBenutzerverwaltung : public cWindowDokument {
public:
    wBenutzerverwaltung();

    void LoadUserList(RowId selected = 0);
    void UpdateContent(int) override { LoadUserList(); } // also when somebody else has logged in
    void catchUp() override;

    bLabel STHinweis{u"Der Administrator hat kein Kennwort. Jeder kann sich als Administrator anmelden."_s};
    RecordRows<cBenutzer> benutzer;
    bListbox LBBenutzer{benutzer};
    bBevelButton BBZugriffsrechteKopieren{u"Zugriffsrechte kopieren"_s},
        BBZugriffsrechteZuweisen{u"Zugriffsrechte zuweisen"_s};
    cPSCanvasButton CBAdd{cPSCanvasButton::Add}, CBDuplicate{cPSCanvasButton::Duplicate},
        CBDelete{cPSCanvasButton::Delete}, CBAktion{cPSCanvasButton::Action};
    bPushButton PBBearbeiten{u"Bearbeiten"_s};

private:
    void addCommands();
    void edit(RowId id); // 0: a new user, negative: a copy
    void deleteSelected();
    void copyRights();
    void assignRights();
    void setSystemPassword();

    ListCommands commands{LBBenutzer, Access::Frei, 0};
};
