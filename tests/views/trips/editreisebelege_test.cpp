#include "trips.h"

using testing::ElementsAre;

TEST_F(TripWindows, ReceiptsAreEnteredWithTheirTrip)
{
    execute(u"UPDATE KONTO SET Status = 1"_s);
    firmsChanged();
    cReise trip = complete(u"7"_s, 4); // from the 1st to the 4th
    receipt(trip, u"Taxi Arbeitnehmer/in"_s, 2500, first);
    trip.belege[0]->waehrung = u"CHF"_s;
    ASSERT_TRUE(trip.Save(errors)) << said();
    edit(trip.GetRowID(), [&](wReiseBearbeiten &window) {
        window.panes.list().SelectItem(u"Belege"_s);
        cBelegPanel &panel = window.Belege.CCBeleg;
        cBelegForm &form = panel.Form;
        EXPECT_EQ(panel.rows.size(), 1);
        panel.CVBAdd.click();
        EXPECT_EQ(form.EFDatum.GetDate(), first);
        const auto enter = [&](auto &field, const QString &text) {
            field.SelectAll();
            type(window, text);
            press(window, Qt::Key_Tab);
        };
        enter(form.CBXBelegart, u"Übernachtung effektiv"_s);
        EXPECT_EQ(form.Angaben.EFTage.Value(), 3);
        enter(form.Angaben.EFDatumHotel, u"030524"_s); // the night before the last day
        EXPECT_EQ(form.Angaben.EFTage.Value(), 1);
        enter(form.CBXZahlungsart, u"Bar"_s);
        form.EFBetrag.SelectAll();
        type(window, u"180"_s);
        picture(window, u"reise_belege"_s);
        window.PBOK.click();
    });
    EXPECT_THAT(messages(), ElementsAre());
    const cReise stored = saved(trip.GetRowID());
    ASSERT_EQ(stored.belege.size(), 2);
    const cBeleg &night = *stored.belege[1];
    EXPECT_EQ(night.belegtext, u"Übernachtung effektiv Arbeitnehmer/in"_s);
    EXPECT_EQ(night.hotelAnkunft, QDate(2024, 5, 3));
    EXPECT_EQ(night.hotelTage, 1);
    EXPECT_EQ(night.summeSW, 18000);
}

TEST_F(TripWindows, ReceiptsGoByTheKindOfTheTrip)
{
    execute(u"UPDATE KONTO SET Status = 1"_s);
    firmsChanged();
    cReise trip = complete(u"7"_s, 4);
    ASSERT_TRUE(trip.Save(errors)) << said();
    const auto enterNight = [&](int art, const std::function<void(const cBelegForm &)> &look) {
        edit(trip.GetRowID(), [&](wReiseBearbeiten &window) {
            window.Daten.PMArt.SelectItemViaRowTag(art);
            window.panes.list().SelectItem(u"Belege"_s);
            window.Belege.CCBeleg.CVBAdd.click();
            cBelegForm &form = window.Belege.CCBeleg.Form;
            form.CBXBelegart.SelectAll();
            type(window, u"Übernachtung effektiv"_s);
            press(window, Qt::Key_Tab);
            look(form);
            window.PBCancel.click();
        });
    };
    enterNight(cReise::Inland, [](const cBelegForm &form) {
        EXPECT_NE(form.CBXSteuer.text(), u"-"_s);
        EXPECT_TRUE(form.Angaben.CBKeinBeleg.isEnabled());
    });
    enterNight(cReise::Ausland, [](const cBelegForm &form) { EXPECT_EQ(form.CBXSteuer.text(), u"-"_s); });
    enterNight(cReise::NurBelege,
               [](const cBelegForm &form) { EXPECT_FALSE(form.Angaben.CBKeinBeleg.isEnabled()); });
}
