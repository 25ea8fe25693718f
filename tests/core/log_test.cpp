#include "core/files.h"
#include "core/liveobject.h"
#include "core/log.h"
#include "core/runtimeinfo.h"

#include <gmock/gmock.h>
#include <thread>

using testing::ElementsAre;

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

namespace {
struct Node : LiveObject {};
struct Leaf : Node {};
} // namespace

TEST(LiveObjects, AreListedWhileTheyAreAlive)
{
    const qsizetype before = liveObjectCount();
    const auto own = [before] {
        QStringList names;
        for (const Living &object : liveObjects().first(liveObjectCount() - before))
            names << object.className.section(u':', -1);
        return names;
    };
    {
        std::vector<Node> nodes(1);
        const Leaf leaf;
        EXPECT_THAT(own(), ElementsAre(u"Leaf"_s, u"Node"_s));
        nodes.resize(50); // moves them
        nodes.erase(nodes.begin(), nodes.end() - 1);
        EXPECT_EQ(own().size(), 2);
    }
    EXPECT_THAT(own(), ElementsAre());

    std::vector<std::thread> threads(4);
    for (std::thread &thread : threads)
        thread = std::thread([] { std::vector<Leaf>(10000).resize(20000); });
    for (std::thread &thread : threads)
        thread.join();
    EXPECT_EQ(liveObjectCount(), before);
}

TEST(LiveObjects, AreWrittenToAFile)
{
    const Leaf leaf;
    ErrorList errors;
    for (const int number : {0, 2, 2}) {
        const QString path = mDebugFunctions::RuntimeInfoFile(number);
        EXPECT_TRUE(path.endsWith(number ? u"/RuntimeInfo2"_s : u"/RuntimeInfo"_s));
        mDebugFunctions::WriteRuntimeInfo(number);
        const QStringList lines =
            QString::fromUtf8(mFileSystem::ReadFile(path, errors).value_or("")).split(u'\n');
        ASSERT_EQ(lines.size(), 5 + liveObjectCount());
        EXPECT_EQ(lines[1], u"Object count: %1"_s.arg(liveObjectCount()));
        EXPECT_EQ(lines[3], u"Object-ID   Object-Class            Ref-Count"_s);
        EXPECT_EQ(lines[4].indexOf(u"(anonymous namespace)::Leaf"), 12);
        QFile::remove(path);
    }
}

TEST(RuntimeInfo, MarksATime)
{
    mDebugFunctions::TimerStart();
    const double first = mDebugFunctions::p_TStart;
    mDebugFunctions::TimerStart();
    EXPECT_GT(first, 0);
    EXPECT_GE(mDebugFunctions::p_TStart, first);
}
