// Asks who works with the database, at the start and when the user changes.
#pragma once

#include "business/users/benutzer.h"
#include "ui/choice.h"
#include "ui/controls.h"
#include "ui/window.h"

class wBenutzerLogin : public cWindowModal {
public:
    wBenutzerLogin(std::vector<cBenutzer> users, const QString &lastUser); // his short code

    // Who proved to be himself; nothing when he'd rather quit.
    std::optional<cBenutzer> chosen;

    bPopupMenu PMBenutzer;
    bTextField EFKennwort;
    bLabel STMeldung;
    bPushButton PBBeenden{u"Beenden"_s}, PBAnmelden{u"Anmelden"_s};

private:
    void userChanged();
    void logIn();

    const std::vector<cBenutzer> m_users;
    bool m_movesOn = true; // to the password; not while the arrow keys go through the users
    bLabel m_icon;
};

// Without a dialog, unless always, while the administrator is alone and has no password. The built-in user
// "System" has the identifier 0; he is offered when there is a password for him.
std::optional<cBenutzer> chooseUser(const QString &lastUser, bool always = false);
