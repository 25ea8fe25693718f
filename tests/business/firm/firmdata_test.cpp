#include "business/firm/firma.h"
#include "business/firm/firmdata.h"
#include "core/userpreferences.h"

#include "support/users.h"
#include "testdatabase.h"

struct FirmData : BusinessDatabase {
    ~FirmData() override { userPref().clear(); }
};

TEST_F(FirmData, HasFirmProgramAndUser)
{
    cFirma firma(context);
    firma.name = u"Muster AG"_s;
    firma.bankIBAN = u"FR1420041010050500013M02606"_s;
    firma.bankBIC = u"ABCDCHZZ"_s;
    ASSERT_TRUE(firma.Save(errors)) << said();
    const LoggedIn anna(storedUser(u"an"_s));
    const Dictionary values = GetFirmData(firma.CreateQuery());
    EXPECT_EQ(values.text(u"Firma_Name"_s), u"Muster AG"_s);
    EXPECT_EQ(values.text(u"Firma_BankIBAN_Digital"_s), firma.bankIBAN);
    EXPECT_EQ(values.text(u"Firma_BankIBAN"_s).trimmed(), u"FR14 2004 1010 0505 0001 3M02 606"_s); // whole
    EXPECT_EQ(values.text(u"Firma_BankBIC"_s), u"ABCD CH ZZ XXX"_s);
    EXPECT_EQ(values.text(u"App_Name"_s), u"Zephon Reisekosten 2017"_s);
    EXPECT_EQ(values.value(u"App_MajorVersion"_s).typeId(), QMetaType::Int);
    EXPECT_EQ(values.text(u"User_Namenszeichen"_s), u"an"_s);
    EXPECT_TRUE(values.has(u"User_Funktion"_s));
    EXPECT_TRUE(GetFirmData(iQueryContext()).isEmpty());
}

TEST_F(FirmData, AmountsAreAsTheUserWantsThem)
{
    const std::pair<int, QString> cases[] = {
        {0, u"###,###,###,###,###.00\\S;###,###,###,###,###.00\\H;0,00\\ \\ "_s},
        {2, u"###,###,###,###,###.00;-###,###,###,###,###.00;0,00\\ \\ "_s},
        {7, u"-#.00"_s},
    };
    for (const auto &[chosen, pattern] : cases) {
        pListUser()->SetInteger(u"BetragsFormat"_s, chosen);
        EXPECT_EQ(mPrint::GetFormatBetrag(false), pattern);
    }
}
