#include "business/trips/trips.h"
#include "support/page.h"
#include "views/settings/prefpanes.h"

using YearsOfTrips = PagesOf<Trips>;

TEST_F(YearsOfTrips, MoveInTheFirmInFrontAfterAQuestion)
{
    cReise trip = complete(u"A"_s);
    ASSERT_TRUE(trip.Save(errors)) << said();
    EXPECT_FALSE(cPrefPaneDebug().PBJahrVor.isEnabled()); // no firm is open
    window = std::make_unique<wContentWindow>(context);
    cPrefPaneDebug pane;
    const QString year = u"SELECT strftime('%Y', DatumVon) FROM REISE"_s;
    answer = Answer::Cancel;
    pane.PBJahrVor.click();
    EXPECT_EQ(selected(year), QStringList(u"2024"_s));
    answer = Answer::Ok;
    pane.PBJahrVor.click();
    EXPECT_EQ(selected(year), QStringList(u"2025"_s));
    pane.PBJahrZurueck.click();
    EXPECT_EQ(selected(year), QStringList(u"2024"_s));
}
