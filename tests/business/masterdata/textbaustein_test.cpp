/*
 * Saves text blocks of two firms and reads them back: a name may be used once in a firm but again
 * in another, the menu has one firm's block, and a name with an apostrophe must still be found.
 */
#include "business/masterdata/textbaustein.h"
#include "testdatabase.h"

using TextBlocks = BusinessDatabase;

TEST_F(TextBlocks, AreFoundByName)
{
    for (const auto &[firm, isFree] : {std::pair{1, true}, {1, false}, {2, true}}) {
        cTextbaustein block(context);
        block.firma_id = firm;
        block.name = u"Gruss's"_s;
        block.text = u"Freundliche Grüsse"_s;
        EXPECT_EQ(block.Save(errors), isFree) << said();
    }
    EXPECT_EQ(menu<cTextbaustein>(context, errors).size(), 1);
    EXPECT_EQ(byKey<cTextbaustein>(context, errors, u"Gruss's"_s)->text, u"Freundliche Grüsse"_s);
}
