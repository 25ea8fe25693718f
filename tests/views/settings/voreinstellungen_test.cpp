#include "views/settings/voreinstellungen.h"

#include "core/userpreferences.h"
#include "support/drive.h"

TEST(Voreinstellungen, CountOnceTheyAreConfirmed)
{
    userPref().clear();
    const auto reachesAll = [] { return pListUser()->GetBoolean(u"TastaturBedienung"_s); };
    for (const bool confirmed : {false, true}) {
        wVoreinstellungen window;
        EXPECT_TRUE(window.CBReturnIsTab.isChecked());
        window.CBReturnIsTab.setChecked(false);
        window.CBTastaturBedienung.setChecked(true);
        window.showModal();
        (confirmed ? window.PBOK : window.PBCancel).click();
        EXPECT_FALSE(window.isVisible());
        EXPECT_EQ(reachesAll(), confirmed);
    }
    wVoreinstellungen window;
    EXPECT_FALSE(window.CBReturnIsTab.isChecked());
    window.PBStandard.click();
    EXPECT_TRUE(window.CBReturnIsTab.isChecked());
    EXPECT_FALSE(window.CBTastaturBedienung.isChecked());
    EXPECT_TRUE(reachesAll());
    userPref().clear();
}
