// Which mails the outbox shows: until the user chooses other ones, his own of this year, or since the oldest
// one that still waits.
#pragma once

#include "content/filter.h"

class cFilterMail : public cFilter {
public:
    explicit cFilterMail(const iQueryContext &context);

    // A free period ends today: also when it was stored long ago, and while the program runs on into another
    // day. Who wants an earlier end enters it, or a begin that hides what waits.
    void followToday(); // before each load of the list

    Dictionary current() const override;
    QString GetFilterText() const override;

protected:
    void reset() override;

private:
    QDate notAfterWaiting(QDate begin) const;

    QDate m_today; // as the period knows it; none since the filter was made
};
