#include "core/userpreferences.h"
#include "support/drive.h"
#include "testdatabase.h"
#include "ui/kalender.h"
#include "views/pickers/assistalias.h"
#include "views/pickers/assistfahrer.h"
#include "views/pickers/assistfahrten.h"
#include "views/pickers/assistfahrtvorlage.h"
#include "views/pickers/assistfahrzeug.h"
#include "views/pickers/assistland.h"
#include "views/pickers/assistreisen.h"

using testing::ElementsAre;

namespace {

struct PickerWindows : BusinessDatabase {
    PickerWindows()
    {
        userPref().clear();
        execute(
            u"INSERT INTO FAHRER (Firma_id, PersNr_id, Matchcode, Name, Vorname) VALUES "
            "(1, '7', 'MEIER', 'Meier', 'Eva'), (1, '17', 'AEBI', 'Aebi', 'Urs'), (2, '7', 'X', 'X', 'X')"_s);
        execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen, Typ, Historisch) VALUES "
                "(1, 1, 'ZH 1', 'Kombi', 0), (1, 2, 'ZH 12', 'Bus', 0), (1, 3, 'ZH 1', 'alt', 1)"_s);
        execute(u"INSERT INTO FAHRTVORLAGE (Firma_id, Fahrzeug_id, Vorlagetext, GrundDerFahrt) VALUES "
                "(1, 1, 'Kunde 12', ''), (1, 2, 'Lager', ''), (1, 0, 'Post', '')"_s);
        execute(u"INSERT INTO LAND (Firma_id, Land_id, Name, ISOCode, Status) VALUES "
                "(1, 1, 'Japan', 'JP', 0), (1, 2, 'Peru', 'PE', 0), (1, 3, 'Italien', 'IT', 1)"_s);
    }

    // What the window lists for a text, and what Return takes of it.
    template <class Window>
    RowId choose(const QString &text, QStringList *listed = nullptr, const Dictionary &params = {})
    {
        const InModal<Window> dialog([&](Window &window) {
            waitUntil([&] { return window.LBBrowser.ListCount() > 0; });
            if (listed)
                *listed = texts(window.LBBrowser, 1);
            press(window, Qt::Key_Return);
        });
        return Window({context, nullptr, text, {}, params}).choose();
    }
};

TEST_F(PickerWindows, TakeWhatIsTypedInFull)
{
    QStringList listed;
    EXPECT_EQ(choose<wAssistFahrer>(u"7"_s, &listed), 1);
    EXPECT_THAT(listed, ElementsAre(u"17"_s, u"7"_s)) << "by name";
    EXPECT_EQ(choose<wAssistFahrer>(u"e"_s), 0) << "nobody is called so";
    EXPECT_EQ(choose<wAssistFahrzeug>(u"ZH 1"_s, &listed), 1);
    EXPECT_THAT(listed, ElementsAre(u"ZH 1"_s, u"ZH 12"_s)) << "none that is out of use";
    EXPECT_EQ(choose<wAssistFahrtvorlage>(u"12"_s), 1) << "the only one";
}

TEST_F(PickerWindows, ListWhatFitsTheCaller)
{
    QStringList listed;
    choose<wAssistFahrtvorlage>({}, &listed, {{u"Fahrzeug"_s, 2}});
    EXPECT_THAT(listed, ElementsAre(u"Lager"_s, u"Post"_s));
    choose<wAssistLand>({}, &listed, {{u"ohne"_s, QStringList{u"japan"_s}}});
    EXPECT_THAT(listed, ElementsAre(u"PE"_s));
}

TEST_F(PickerWindows, OfferTripsThatEndLater)
{
    execute(u"INSERT INTO REISE (Firma_id, Reise_id, Status, DatumVon, DatumBis, PersName) VALUES "
            "(1, 5, 0, '2024-05-01 08:00:00', '2024-05-03 18:00:00', 'früher'), "
            "(1, 6, 0, '2024-05-01 08:00:00', '2024-05-04 18:00:00', 'am Tag'), "
            "(1, 7, 1, '2024-05-02 08:00:00', '2024-05-09 18:00:00', 'exportiert'), "
            "(1, 8, 0, '2024-05-05 08:00:00', '2024-05-09 18:00:00', 'später')"_s);
    QStringList listed;
    EXPECT_EQ(choose<wAssistReisen>({}, &listed, {{u"Datum"_s, QDate(2024, 5, 4)}}), 2);
    EXPECT_THAT(listed, ElementsAre(u"am Tag"_s, u"später"_s));

    const InModal<wAssistReisen> dialog([](wAssistReisen &window) {
        EXPECT_FALSE(window.PBOK.isEnabled()) << "none is found";
        window.close();
    });
    EXPECT_EQ(wAssistReisen({context, nullptr, u"nirgends"_s}).choose(), 0);
}

TEST_F(PickerWindows, OfferNoPrintedJourneyForAReceipt)
{
    execute(
        u"INSERT INTO FAHRT (Firma_id, Fahrzeug_id, Fahrt_id, Status, Gedruckt, DatumVon, DatumBis) VALUES "
        "(1, 1, 1, 0, 1, '2024-05-04 08:00:00', '2024-05-04 09:00:00'), "
        "(1, 1, 2, 0, 0, '2024-05-04 10:00:00', '2024-05-04 11:00:00')"_s);
    EXPECT_EQ(choose<wAssistFahrten>({}, nullptr, {{u"DatumBis"_s, QDate(2024, 5, 4)}}), 2);
}

TEST_F(PickerWindows, KeepTheTicksThatASearchHides)
{
    execute(u"INSERT INTO ATTACHMENTALIAS (Firma_id, Name, Hinzugefuegt) VALUES (1, 'AGB', '2024-01-03'), "
            "(1, 'Anfahrt', '2024-01-02'), (1, 'Preise', '2024-01-01')"_s);
    const auto choose = [&](const std::function<void(wAssistAlias &)> &act) {
        const InModal<wAssistAlias> dialog(act);
        return wAssistAlias({context, nullptr, u"A"_s}, {1, 3, 99}).chooseAliases();
    };
    const auto tickFirst = [](wAssistAlias &window) {
        EXPECT_THAT(texts(window.LBBrowser, 2), ElementsAre(u"Anfahrt"_s, u"AGB"_s));
        EXPECT_FALSE(window.PBView.isEnabled());
        window.LBBrowser.setListIndex(0);
        EXPECT_TRUE(window.PBView.isEnabled());
        window.LBBrowser.setFocus();
        press(window, Qt::Key_Space);
        picture(window, u"aliase"_s);
    };
    EXPECT_EQ(choose([&](wAssistAlias &window) {
                  tickFirst(window);
                  window.PBOK.click();
              }),
              QList<int>({3, 2, 1}))
        << "the oldest first, and none that is gone";
    EXPECT_EQ(choose([&](wAssistAlias &window) {
                  tickFirst(window);
                  window.PBCancel.click();
              }),
              std::nullopt);
}

TEST(Calendar, LeadsThroughTheMonthsByKeys)
{
    cWindow window;
    cDatumKalender field;
    int changes = 0;
    field.NewDateChange = [&] { ++changes; };
    window.setLayout(column({field}));
    window.show();
    field.EFDatum.SetDate({2024, 1, 31});
    field.EFDatum.setFocus();
    const auto open = [&](std::initializer_list<int> keys) {
        const InModal<wKalender> calendar([&](wKalender &shown) {
            picture(shown, u"kalender"_s);
            for (const int key : keys)
                press(shown, key);
        });
        press(window, Qt::Key_Space, {}, u" "_s);
        return field.EFDatum.GetDate();
    };
    EXPECT_EQ(open({Qt::Key_Right, Qt::Key_Return}), QDate(2024, 2, 1));
    EXPECT_EQ(open({Qt::Key_Up, Qt::Key_PageDown, Qt::Key_Enter}), QDate(2024, 2, 25));
    changes = 0;
    EXPECT_EQ(open({Qt::Key_Left, Qt::Key_Escape}), QDate(2024, 2, 25));
    EXPECT_EQ(changes, 0);
    EXPECT_TRUE(field.EFDatum.hasFocus());
    press(window, Qt::Key_Escape);
    EXPECT_EQ(field.EFDatum.GetDate(), QDate::currentDate());
    EXPECT_TRUE(window.isVisible());
}

} // namespace
