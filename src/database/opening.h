// From having no database to one that is open and fit for use: the first thing after the start.
#pragma once

#include "database/recentitems.h"
#include "database/serverconnection.h"

#include <functional>

namespace mOpenDatabase {

struct StartChoice {
    enum Action { Quit, OpenLocal, CreateNew, OpenRemote, OpenRecent } action = Quit;
    std::optional<cRecentItem> recentItem; // for OpenRecent
    bool autoReopen = false;               // the newest database at the next start
};

// What the program asks meanwhile, and what it does to a database before it is used.
struct Opening {
    std::function<StartChoice(bool autoReopen)> choose;
    std::function<QString()> fileForOpen; // each empty when the user cancelled
    std::function<QString()> fileForCreate;
    std::function<std::optional<cCubeSQLServerConnection>()> connection;

    // In this order: schema, print forms, the first user. False closes the database again.
    std::vector<std::function<bool(ErrorList &)>> preparations;

    bool askAlways = false;                           // with Option or Shift held
    std::function<bool()> noCheck;                    // with Control held
    std::function<std::shared_ptr<void>()> showCheck; // until its result is let go
};

// True with Session::business ready for use, false when the user quits.
bool Open_Database(const Opening &opening);

} // namespace mOpenDatabase
