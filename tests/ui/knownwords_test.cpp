#include "ui/knownwords.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(KnownWords, ContinueWhatIsTypedButNotBeyondIt)
{
    const QStringList known{u"Bern Flughafen"_s, u"Bernau"_s, u"Zürich"_s,  u"Sankt Gallen"_s,
                            u"Seeweg 123"_s,     u"3011"_s,   u"Seeweg 12"_s};
    const struct {
        QString typed, becomes;
    } cases[] = {
        {u"Zür"_s, u"Zürich"_s},
        {u"ber"_s, u"Bern Flughafen"_s}, // the word is still being typed
        {u"Bern"_s, u"Bern"_s},
        {u"Bern "_s, u"Bern "_s},
        {u"bern f"_s, u"Bern Flughafen"_s},
        {u"Berna"_s, u"Bernau"_s},
        {u"sankt gallen"_s, u"Sankt Gallen"_s},
        {u"30"_s, u"3011"_s},
        {u"Seeweg 1"_s, u"Seeweg 1"_s},
        {u"seeweg 12"_s, u"Seeweg 12"_s}, // a text of its own, behind a longer one
        {u"Basel"_s, u"Basel"_s},
        {{}, {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(completed(c.typed, known), c.becomes) << c.typed.toStdString();
    EXPECT_EQ(completed(u"bern"_s, known, true), u"Bern Flughafen"_s);
}

TEST(KnownWords, AreProposedWhereTheyContainWhatIsTyped)
{
    const QStringList known{u"Besprechung, Messner"_s, u"Kundentermin"_s, {}, u"Messe Basel"_s};
    EXPECT_THAT(proposed(u"mess"_s, known), ElementsAre(u"Messe Basel"_s, u"Besprechung, Messner"_s));
    EXPECT_THAT(proposed(u"Rückfahrt"_s, known), ElementsAre());
}
