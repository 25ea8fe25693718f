// For reading many rows: while it lives, all of them are as they were when it began, and the database needn't
// ask for each of them whether others have written to its file. These wait meanwhile: end it before the user
// is asked.
//
//     const OneMoment reading(context.GetDB());
#pragma once

#include "database/database.h"

class OneMoment {
public:
    explicit OneMoment(Database &database) : m_reading(database.prepare(u"SELECT 1 FROM sqlite_master"_s))
    {
        m_reading.next();
    }

private:
    Statement m_reading;
};
