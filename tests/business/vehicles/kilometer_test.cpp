#include "business/vehicles/kilometer.h"

#include <gtest/gtest.h>

TEST(KilometreShares, AddUpToTheWhole)
{
    const struct {
        double total;
        Kilometer kilometres, shares;
    } cases[] = {
        {3, {1, 1, 1}, {3333, 3333, 3334}},
        {3, {2, 1, 0}, {6667, 3333, 0}},
        {3, {1, 0, 2}, {3333, 0, 6667}},
        {20, {0, 5, 0}, {0, 10000, 0}},
        {40, {10, 0, 0}, {2500, 0, 0}},
        {28, {0, 0, 7}, {0, 0, 2500}},
        {0, {1, 1, 1}, {}}, // not infinite
    };
    for (const auto &c : cases)
        EXPECT_EQ(mLookupAndFormat::KilometerGetAnteil(c.total, c.kilometres), c.shares) << c.total;
    for (const auto &[decimals, third] : {std::pair{0, 33}, {1, 333}, {3, 33333}, {7, 33}})
        EXPECT_EQ(mLookupAndFormat::KilometerGetAnteil(3, {.dienstlich = 1}, decimals).dienstlich, third);
}
