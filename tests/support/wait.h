// For what comes with the events of the program.
#pragma once

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <functional>
#include <gtest/gtest.h>

// Fails when it takes too long.
inline void waitUntil(const std::function<bool()> &done)
{
    const QDeadlineTimer limit(60'000); // the computer may be busy
    bool isDone = done();
    for (; !isDone && !limit.hasExpired(); isDone = done())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
    EXPECT_TRUE(isDone);
}
