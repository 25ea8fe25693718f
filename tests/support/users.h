// Somebody who is logged in, for tests of what needs a right.
#pragma once

#include "business/users/currentuser.h"

#include <gtest/gtest.h>
#include <map>

// A stored user with these rights in every firm; "admin" may do everything.
inline cBenutzer storedUser(const QString &sign, cBenutzerZugriff::Status status = {},
                            const std::map<Access, Rights> &rights = {})
{
    cBenutzer user{iQueryContext()};
    user.benutzername = sign + u" Muster"_s;
    user.namenszeichen = sign;
    ErrorList errors;
    EXPECT_TRUE(user.LoadZugriff(errors));
    for (cBenutzerZugriff &entry : user.zugriff) {
        entry.status = status;
        entry.recht = rights;
    }
    EXPECT_TRUE(user.Save(errors)) << cErrorLog::LogToString(errors).toStdString();
    return user;
}

// Until the end of the test.
class LoggedIn {
public:
    explicit LoggedIn(const cBenutzer &user) { logIn(user); }
    LoggedIn(const LoggedIn &) = delete;
    ~LoggedIn() { logOut(); }
};
