// Who is logged in. What stands below the records knows only his identifier, from the session.
#pragma once

#include "business/users/benutzer.h"

const cBenutzer &currentUser(); // a blank one when nobody is logged in

void logIn(const cBenutzer &user);
void logInAsSystem(); // the built-in user "System" has no row and may do everything
void logOut();
