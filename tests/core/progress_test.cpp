#include "core/progress.h"

#include <gtest/gtest.h>

TEST(Progress, PausesEndWhenTheUserStopsTheWork)
{
    struct Impatient : Progress {
        void refresh() override
        {
            if (++times == 3)
                stop();
        }
        int times = 0;
    };
    QElapsedTimer clock;
    clock.start();
    Progress patient;
    EXPECT_TRUE(mGlobalFunctions::WaitFor(20'000, patient));
    EXPECT_GE(clock.elapsed(), 20);
    Impatient impatient;
    impatient.start({});
    EXPECT_FALSE(mGlobalFunctions::WaitFor(60e6, impatient));
    EXPECT_LT(clock.elapsed(), 10'000);
}
