#include "mainwindow/docking.h"

#include <gtest/gtest.h>

namespace {

const cScreen left{{0, 0, 1920, 1080}, {0, 30, 1920, 1010}};
const cScreen right{{1920, 0, 1280, 1024}, {1920, 0, 1280, 1024}};

} // namespace

TEST(Docking, StandsBesideTheWindowWhereThereIsRoom)
{
    const QSize palette(394, 300);
    const struct {
        const char *situation;
        QRect window;
        QList<cScreen> screens;
        QRect place;
    } cases[] = {
        {"room beside it", {100, 200, 1000, 700}, {left}, {{1104, 200}, palette}},
        {"too low for it", {100, 900, 1000, 100}, {left}, {{1104, 740}, palette}},
        {"covers a maximised window", {0, 30, 1920, 1010}, {left}, {{1526, 30}, palette}},
        {"stays on its screen", {100, 100, 1700, 700}, {left, right}, {{1526, 100}, palette}},
        {"goes on to the next one", {300, 100, 1650, 700}, {left, right}, {{1954, 100}, palette}},
        {"nothing behind the last one", {2000, 100, 1300, 700}, {left, right}, {{2806, 100}, palette}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(besideWindow(c.window, {{5, 5}, palette}, c.screens), c.place) << c.situation;
    EXPECT_EQ(besideWindow({100, 200, 1000, 700}, {0, 0, 394, 3000}, {left}), QRect(1104, 30, 394, 1010));
    EXPECT_EQ(besideWindow({0, 30, 1920, 1010}, {{5, 5}, palette}, {left}, 90), QRect({1526, 120}, palette));
}

TEST(Docking, JumpsToTheNearEdgesOfAScreen)
{
    const struct {
        QPoint dropped, place;
    } cases[] = {
        {{20, 50}, {0, 30}},        {{21, 51}, {21, 51}},   {{1506, 400}, {1526, 400}},
        {{1500, 720}, {1500, 740}}, {{-20, 760}, {0, 740}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(atScreenEdges({c.dropped, QSize(394, 300)}, left.available), c.place);
}
