// As long as it lives, the display of a conversion shows all that happens within it: long statements, and
// work that would have a display of its own.
#pragma once

#include "core/progress.h"

#include <functional>

class Database;

class WholeProgress {
public:
    // Work that would have a display of its own counts as so many actions.
    static constexpr int actionsOfShare = 10;
    static int actionsFor(Database &database, int sharesOfFirm);

    WholeProgress(Database &database, Progress &progress);
    ~WholeProgress();
    WholeProgress(const WholeProgress &) = delete;

private:
    Database &m_database;
    const std::function<std::unique_ptr<Progress>()> m_newProgress; // that comes back
};
