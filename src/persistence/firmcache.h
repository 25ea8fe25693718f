// What was found out about the firms of the database that is worked on. Other databases, such as the
// templates, are only visited.
#pragma once

#include "core/session.h"
#include "database/context.h"
#include "database/transaction.h"

#include <QHash>

// An answer is as good as a condition: one that is false is not kept.
template <typename Answer>
class FirmCache {
public:
    template <typename Ask>
    Answer get(const iQueryContext &context, Ask ask)
    {
        const std::shared_ptr<Database> business = Session::current().business;
        if (context.database() != business)
            return ask(context);
        if (m_database.lock() != business)
            m_answers.clear();
        m_database = business;
        const RowId firm = context.GetFirmaID();
        if (const Answer known = m_answers.value(firm))
            return known;
        const Answer answer = ask(iQueryContext(firm));
        if (answer)
            m_answers.insert(firm, answer);
        return answer;
    }

    // After a change of one firm or, for 0, of all; once more when it is rolled back, for what was asked in
    // between.
    void clear(RowId firm = 0)
    {
        if (firm)
            m_answers.remove(firm);
        else
            m_answers.clear();
        const std::shared_ptr<Database> business = Session::current().business;
        if (!business || !business->inTransaction())
            return;
        ErrorList errors;
        Transaction joined(*business, errors);
        joined.onRollback([this] { m_answers.clear(); });
        joined.commit();
    }

private:
    std::weak_ptr<Database> m_database;
    QHash<RowId, Answer> m_answers;
};
