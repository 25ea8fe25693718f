#include "trips.h"

TEST_F(TripWindows, AnExportedTripIsOnlyShown)
{
    execute(u"INSERT INTO REISE (_rowid, Firma_id, Reise_id, ReiseNr, Status) VALUES (5, 1, 5, '5', 1)"_s);
    edit(5, [](wReiseBearbeiten &window) {
        EXPECT_EQ(window.windowTitle(), u"Reise bearbeiten"_s);
        EXPECT_FALSE(window.PBOK.isVisible());
        EXPECT_EQ(window.PBCancel.caption(), u"Schließen"_s);
        EXPECT_FALSE(window.Daten.isEnabled());
        window.PBCancel.click();
    });
}
