#include "core/dictionary.h"

#include <gmock/gmock.h>

TEST(Dictionary, KeepsTheOrderOfFewAndManyEntries)
{
    for (const int count : {5, 32, 33, 100}) {
        Dictionary dictionary;
        for (int i = 0; i < count; ++i)
            dictionary.set(u"Größe %1"_s.arg(i), i);
        dictionary.set(u"GRÖSSE 1"_s, 1); // another key
        dictionary.set(u"GRÖßE 2"_s, u"neu"_s);
        dictionary.remove(u"größe 0"_s);
        dictionary.remove(u"größe 0"_s);
        EXPECT_EQ(dictionary.size(), count);
        EXPECT_FALSE(dictionary.has(u"Größe 0"_s));
        EXPECT_EQ(dictionary.text(u"größe 2"_s), u"neu"_s);
        EXPECT_EQ(dictionary.value(u"Größe %1"_s.arg(count - 1)), count - 1);
        EXPECT_EQ(dictionary.begin()->key, u"Größe 1"_s);
        EXPECT_EQ((dictionary.end() - 1)->key, u"GRÖSSE 1"_s);
    }
}
