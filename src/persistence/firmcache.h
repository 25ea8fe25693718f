// What was found out about the firms of the database that is worked on, until their master data change. Other
// databases, such as the templates, are only visited.
//
//     const auto rates = ofFirm<Steuersaetze>(context, errors); // nothing when they can't be read
#pragma once

#include "core/errors.h"
#include "core/session.h"
#include "database/context.h"
#include "persistence/record.h"

#include <QHash>

// For whoever changes master data. Changes by other programs are noticed.
void firmsChanged();

// The state of the master data that something was found out in.
class FirmState {
public:
    bool isCurrent() const;
    static FirmState now();

private:
    std::weak_ptr<Database> m_database;
    std::optional<qint64> m_written; // by others
    qint64 m_changes = 0;            // by this program
};

// An answer is as good as a condition: one that is false is not kept.
template <typename Answer>
class FirmCache {
public:
    template <typename Ask>
    Answer get(const iQueryContext &context, Ask ask)
    {
        if (context.database() != Session::current().business)
            return ask(context);
        if (!m_state.isCurrent()) {
            m_answers.clear();
            m_state = FirmState::now();
        }
        const RowId firm = context.GetFirmaID();
        if (const Answer known = m_answers.value(firm))
            return known;
        const Answer answer = ask(iQueryContext(firm));
        if (answer)
            m_answers.insert(firm, answer);
        return answer;
    }

private:
    FirmState m_state;
    QHash<RowId, Answer> m_answers;
};

// A Value that is made of a firm's context and a list for errors, as of all its tax rates; nothing when there
// were errors.
template <typename Value>
std::shared_ptr<const Value> ofFirm(const iQueryContext &context, ErrorList &errors)
{
    static FirmCache<std::shared_ptr<const Value>> known;
    return known.get(context, [&](const iQueryContext &firm) {
        const qsizetype before = errors.size();
        const auto value = std::make_shared<const Value>(firm, errors);
        return errors.size() == before ? value : nullptr;
    });
}

// A record that belongs to them.
class cMasterData : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;

protected:
    void NewSaved() override { firmsChanged(); }
    void NewDeleted() override { firmsChanged(); }
};
