#include "business/conversion/wholeprogress.h"

#include "core/session.h"
#include "database/database.h"

#include <sqlite3.h>

namespace {

// It can't be stopped.
class Share : public Progress {
public:
    explicit Share(Progress &whole) : m_whole(whole), m_first(whole.value()) {}
    ~Share() override { moveTo(WholeProgress::actionsOfShare); }

private:
    void refresh() override { moveTo(perMille() * WholeProgress::actionsOfShare / 1000); }
    void moveTo(int action) { m_whole.step(std::max<qsizetype>(0, m_first + action - m_whole.value())); }

    Progress &m_whole;
    const qsizetype m_first;
};

int goOn(void *progress)
{
    static_cast<Progress *>(progress)->goOn();
    return 0;
}

void setHandler(const Database &database, int instructions, int (*handler)(void *), Progress *progress)
{
    if (database.handle()) // it is here, and not on a server
        sqlite3_progress_handler(database.handle(), instructions, handler, progress);
}

} // namespace

int WholeProgress::actionsFor(Database &database, int sharesOfFirm)
{
    return int(database.select(u"SELECT 1 FROM FIRMA"_s).size()) * sharesOfFirm * actionsOfShare;
}

WholeProgress::WholeProgress(Database &database, Progress &progress)
    : m_database(database),
      m_newProgress(std::exchange(Session::current().newProgress,
                                  [&progress] { return std::make_unique<Share>(progress); }))
{
    constexpr int instructions = 1'000'000; // take less than a tenth of a second
    setHandler(database, instructions, goOn, &progress);
}

WholeProgress::~WholeProgress()
{
    setHandler(m_database, 0, nullptr, nullptr);
    Session::current().newProgress = m_newProgress;
}
