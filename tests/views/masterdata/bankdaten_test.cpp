#include "views/masterdata/bankdaten.h"
#include "views/masterdata/masterdata.h"

namespace {

struct BankDetailsDialog : Masterdata {
    cSEPAContentValues details{u"532 013 000"_s, u"37040044"_s};

    // Whether the dialog offers to take over what it shows; then the button is pushed.
    bool isOffered(bPushButton wBankdaten::*button, const QString &name)
    {
        bool offered = false;
        const InModal<wBankdaten> dialog([&](wBankdaten &window) {
            picture(window, name);
            offered = window.PBCancel.isVisible();
            (window.*button).click();
        });
        const bool taken = ConvertSepaFromFields(details, Country::Germany);
        EXPECT_EQ(taken, offered && button == &wBankdaten::PBOK);
        return offered;
    }
};

} // namespace

TEST_F(BankDetailsDialog, ChangesThemOnlyWhenTheUserAcceptsThem)
{
    const cSEPAContentValues entered = details;
    EXPECT_TRUE(isOffered(&wBankdaten::PBCancel, u"bankdaten"_s));
    EXPECT_EQ(details, entered);
    EXPECT_TRUE(isOffered(&wBankdaten::PBOK, u"bankdaten"_s));
    EXPECT_EQ(details.valueBankIBAN, u"DE89370400440532013000");
    EXPECT_FALSE(isOffered(&wBankdaten::PBOK, u"bankdaten-unverändert"_s)); // there is nothing new
    details.valueBankKontoNr = u"1"_s;
    EXPECT_FALSE(isOffered(&wBankdaten::PBOK, u"bankdaten-falsch"_s));
    details = {.valueBankBLZ = u"37040044"_s};
    EXPECT_TRUE(isOffered(&wBankdaten::PBOK, u"bankdaten-unvollständig"_s));

    details = {.valueBankKontoNr = u" - "_s};
    EXPECT_FALSE(ConvertSepaFromFields(details, Country::Germany));
    ASSERT_EQ(questions.size(), 1);
    EXPECT_EQ(questions.first().message,
              u"Es wurden keine gültigen Bankdaten erkannt, die Aktualisierung ist daher nicht möglich!");
}
