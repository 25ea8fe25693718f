#include "business/masterdata/kostenstelle.h"
#include "content/runoverrows.h"
#include "core/progress.h"
#include "support/answers.h"
#include "testdatabase.h"

using testing::ElementsAre;

namespace {

struct ManyRows : BusinessDatabase, Answers {
    struct Display : Progress {
        Display() { ++displays; }
        void refresh() override
        {
            if (value() >= stopAt)
                stop();
        }
        static inline int displays, stopAt;
    };

    std::vector<RowId> rows;

    ManyRows()
    {
        Session::current().newProgress = [] { return std::make_unique<Display>(); };
        Display::displays = 0;
        Display::stopAt = 100;
        for (int i = 0; i < 6; ++i) {
            cKostenstelle kostenstelle(context);
            kostenstelle.firma_id = 1;
            kostenstelle.name = QString::number(i);
            EXPECT_TRUE(kostenstelle.Save(errors)) << said();
            rows.push_back(kostenstelle.GetRowID());
        }
    }
    QStringList names()
    {
        QStringList names;
        for (const cKostenstelle &kostenstelle : list<cKostenstelle>(context, errors, {.order = u"Name"_s}))
            names += kostenstelle.name;
        return names;
    }
    const RowsJob job{u"Kostenstellen ändern..."_s, u"Noch zu ändern: "_s, u"Nicht alle wurden geändert!"_s};
};

} // namespace

// What a failed one has written goes with it; the same refusal is said once.
TEST_F(ManyRows, FailAlone)
{
    const bool done =
        runOverRecords<cKostenstelle>(context, rows, job, [](cKostenstelle &kostenstelle, ErrorList &errors) {
            const bool refused = kostenstelle.name == u"1"_s || kostenstelle.name == u"4"_s;
            kostenstelle.name = u"x"_s + kostenstelle.name;
            return kostenstelle.Save(errors) && (!refused || fail(errors, u"Gesperrt!"_s));
        });
    EXPECT_FALSE(done);
    EXPECT_THAT(names(), ElementsAre(u"1"_s, u"4"_s, u"x0"_s, u"x2"_s, u"x3"_s, u"x5"_s));
    EXPECT_THAT(messages(), ElementsAre(u"Gesperrt!"_s, job.failure));
    EXPECT_EQ(Display::displays, 1);
}

TEST_F(ManyRows, StopWhenTheUserWantsIt)
{
    const auto remove = [](cKostenstelle &kostenstelle, ErrorList &errors) {
        return kostenstelle.Delete(errors);
    };
    Display::stopAt = 0;
    EXPECT_TRUE(runOverRecords<cKostenstelle>(context, rows, job, remove));
    EXPECT_EQ(names().size(), 5);

    rows = {rows[1], rows[2], rows[3], rows[4]};
    EXPECT_TRUE(runOverRecords<cKostenstelle>(context, rows, job, remove)); // too few to be stopped
    EXPECT_EQ(names().size(), 1);
    EXPECT_EQ(Display::displays, 1);
    EXPECT_TRUE(runOverRecords<cKostenstelle>(context, {}, job, remove));
    EXPECT_THAT(messages(), ElementsAre());
}
