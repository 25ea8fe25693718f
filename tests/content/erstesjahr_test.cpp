#include "content/erstesjahr.h"

#include "business/firm/currentfirm.h"
#include "business/receipts/receiptfirm.h"
#include "support/answers.h"
#include "support/users.h"

namespace {

struct FirstYear : ReceiptFirm, Answers {
    const QDate today = mDateTime::GetCurrentDate(), month{today.year(), today.month(), 1};

    // Whether saving a receipt of that day asks for an earlier year.
    bool asks(QDate begin, QDate day)
    {
        execute(u"UPDATE FIRMA SET Name = 'Muster AG', WJBegin = ?"_s, {begin});
        iCurrentFirm::ClearCache();
        questions.clear();
        answer = Answer::Cancel;
        const auto entered = receipt();
        entered->datum = day;
        const bool isConfirmed = confirmErstesJahr(*entered, day, errors);
        EXPECT_EQ(isConfirmed, questions.isEmpty()) << said();
        EXPECT_EQ(iCurrentFirm(context).GetDateFirstYearBegin(), begin);
        return !questions.isEmpty();
    }
};

} // namespace

TEST_F(FirstYear, AsksOnlyForTheYearBeforeItAndWhileItLasts)
{
    const LoggedIn admin(storedUser(u"admin"_s));
    const QDate last = month.addYears(-1);
    const struct {
        const char *when;
        QDate begin, day;
        bool asks;
    } cases[] = {
        {"the day before", month, month.addDays(-1), true},
        {"the first day of the year before", month, last, true},
        {"of an older year", month, last.addDays(-1), false},
        {"within the first year", month, month, false},
        {"in its last month", last.addMonths(1), last, true},
        {"when it is over", last, last.addDays(-1), false},
    };
    for (const auto &c : cases)
        EXPECT_EQ(asks(c.begin, c.day), c.asks) << c.when;
    logIn(storedUser(u"ab"_s, cBenutzerZugriff::Eingeschraenkt, {{Access::Firmen, {Right::Zugriff}}}));
    EXPECT_FALSE(asks(month, month.addDays(-1))) << "who may not change the firm";
}

// Who writes last year's number in January means a day that is still to come, or has just been.
TEST_F(FirstYear, EnterChangesNothingForADayOfAMistypedYear)
{
    const LoggedIn admin(storedUser(u"admin"_s));
    const QDate soon = today.addDays(7);
    EXPECT_TRUE(isOldYear(soon.addYears(-1)));
    EXPECT_FALSE(isOldYear(std::max(soon.addYears(-1).addDays(1), soon.addDays(1).addYears(-1))));
    const QDate next = month.addMonths(1);
    for (const auto &[day, isOld] : {std::pair{month.addYears(-1), true}, {next.addDays(-1), false}}) {
        ASSERT_TRUE(asks(isOld ? month : next, day));
        EXPECT_EQ(questions[0].cancelIsDefault, isOld) << day.toString().toStdString();
    }
}
