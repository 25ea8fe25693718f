#include "core/log.h"

#include <gtest/gtest.h>
#include <thread>

TEST(Log, KeepsTheLatestLinesOfAllThreads)
{
    const auto note = [] {
        for (int i = 0; i < 1000; ++i)
            diagnostic(QString::number(i));
    };
    std::thread other(note);
    note();
    other.join();
    diagnostic(u"last"_s);
    EXPECT_EQ(diagnosticLines().size(), 66);
    EXPECT_EQ(diagnosticLines().last(), u"last"_s);
}
