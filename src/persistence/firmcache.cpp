#include "persistence/firmcache.h"

static qint64 ownChanges = 0;

// Once more when the change is rolled back, for what was found out in between.
void firmsChanged()
{
    ++ownChanges;
    const std::shared_ptr<Database> business = Session::current().business;
    if (!business || !business->inTransaction())
        return;
    ErrorList errors;
    Transaction joined(*business, errors);
    joined.onRollback([] { ++ownChanges; });
    joined.commit();
}

FirmState FirmState::now()
{
    FirmState state;
    state.m_changes = ownChanges;
    if (const std::shared_ptr<Database> business = Session::current().business) {
        state.m_database = business;
        state.m_written = business->writtenByOthers();
    }
    return state;
}

bool FirmState::isCurrent() const
{
    const std::shared_ptr<Database> business = Session::current().business;
    return business && m_database.lock() == business && m_changes == ownChanges &&
           m_written == business->writtenByOthers();
}
