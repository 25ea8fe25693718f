#include "core/userpreferences.h"
#include "support/answers.h"
#include "support/drive.h"
#include "testdatabase.h"
#include "ui/kalender.h"
#include "views/pickers/assistfahrten.h"
#include "views/pickers/auswahlen.h"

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
            window.close(); // when it takes none
        });
        return Window({context, nullptr, text, {}, params}).choose();
    }
};

TEST_F(PickerWindows, TakeWhatIsTypedInFull)
{
    QStringList listed;
    EXPECT_EQ(choose<wAssistFahrer>(u"7"_s, &listed), 1);
    EXPECT_THAT(listed, ElementsAre(u"17"_s, u"7"_s)) << "by name";
    EXPECT_EQ(choose<wAssistFahrzeug>(u"ZH 1"_s, &listed), 1);
    EXPECT_THAT(listed, ElementsAre(u"ZH 1"_s, u"ZH 12"_s)) << "none that is out of use";
    EXPECT_EQ(choose<wAssistFahrtvorlage>(u"12"_s), 1) << "the only one";
}

TEST_F(PickerWindows, TakeTheOnlyDriverWhoseNameBeginsSo)
{
    execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id, Matchcode, Name, Vorname) VALUES "
            "(1, '8', 'SCHNEIDER', 'Schneider', 'Ida')"_s);
    execute(u"UPDATE FAHRER SET Land = 'Schweiz'"_s);
    QStringList listed;
    EXPECT_EQ(choose<wAssistFahrer>(u"sch"_s, &listed), 4);
    EXPECT_EQ(listed.size(), 3);
    EXPECT_EQ(choose<wAssistFahrer>(u"schw"_s), 0) << "nobody's name";
}

// The list may be sorted in another way than its rows were read.
TEST_F(PickerWindows, TakeNobodyElseFromASortedList)
{
    const InModal<wAssistFahrer> dialog([](wAssistFahrer &window) {
        window.LBBrowser.sortBy(1, -1); // 7 before 17
        press(window, Qt::Key_Return);
        EXPECT_TRUE(window.isVisible()) << "nobody is selected";
        type(window, u"7"_s);
        press(window, Qt::Key_Return);
        EXPECT_THAT(texts(window.LBBrowser, 1), ElementsAre(u"7"_s, u"17"_s));
        press(window, Qt::Key_Return);
    });
    EXPECT_EQ(wAssistFahrer({context}).choose(), 1);
}

TEST_F(PickerWindows, TellThatTheChosenRecordIsGone)
{
    Answers user;
    setKinds({{.content = Content::Fahrer, .picker = usePicker<wAssistFahrer, cFahrer>()}});
    const InModal<wAssistFahrer> dialog([&](wAssistFahrer &window) {
        window.LBBrowser.setListIndex(0);
        execute(u"DELETE FROM FAHRER"_s);
        press(window, Qt::Key_Return);
    });
    EXPECT_FALSE(pick<cFahrer>({context}));
    EXPECT_EQ(user.messages(), QStringList{u"Der ausgewählte Eintrag wurde inzwischen gelöscht!"_s});
    setKinds({});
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
    execute(u"INSERT INTO REISE (Firma_id, Reise_id, Status, DatumVon, DatumBis, PersNr_id) VALUES "
            "(1, 5, 0, '2024-05-01 08:00:00', '2024-05-03 18:00:00', 17), " // ends before
            "(1, 6, 0, '2024-05-01 08:00:00', '2024-05-04 18:00:00', 7), "
            "(1, 7, 1, '2024-05-02 08:00:00', '2024-05-09 18:00:00', 17), " // is exported
            "(1, 8, 0, '2024-05-05 08:00:00', '2024-05-09 18:00:00', 17)"_s);
    QStringList listed;
    EXPECT_EQ(choose<wAssistReisen>({}, &listed, {{u"Datum"_s, QDate(2024, 5, 4)}}), 2);
    EXPECT_THAT(listed, ElementsAre(u"Eva Meier"_s, u"Urs Aebi"_s));
    EXPECT_EQ(choose<wAssistReisen>(u"3.5.2024"_s, &listed, {{u"Datum"_s, QDate(2024, 5, 4)}}), 1);
    choose<wAssistReisen>(u"9.5.2024"_s, &listed);
    EXPECT_THAT(listed, ElementsAre(u"Urs Aebi"_s));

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
    EXPECT_EQ(choose<wAssistFahrten>(u"4.5.2024"_s, nullptr, {{u"DatumBis"_s, QDate(2024, 5, 31)}}), 2)
        << "fuel was billed at the end of the month";
}

// The trip has the journeys 3 and 4. Number 6 is another trip's, and 8 goes on at a higher reading.
TEST_F(PickerWindows, GiveATripTheJourneysBesideItsOwn)
{
    for (int number = 1; number <= 8; ++number)
        execute(u"INSERT INTO FAHRT (Firma_id, Fahrzeug_id, Fahrt_id, Status, DatumVon, DatumBis, "
                "KmStandAbfahrt, KmStandAnkunft, FahrstrZielOrt) VALUES (1, 1, ?, 0, ?, ?, ?, ?, ?)"_s,
                {number, QDateTime({2024, 5, number}, {8, 0}, Qt::UTC),
                 QDateTime({2024, 5, number}, {9, 0}, Qt::UTC), number * 10 + (number == 8), number * 10 + 10,
                 number == 4 ? u"Bern"_s : u"Basel"_s});
    execute(u"INSERT INTO REISEFAHRT (Firma_id, Reise_id, Fahrzeug_id, Fahrt_id) VALUES (1, 9, 1, 6)"_s);
    struct Case {
        std::vector<int> rows;
        bool fits;
    };
    const auto choice = std::make_shared<Fahrtenwahl>(
        Fahrtenwahl{1, 5, QDateTime({2024, 5, 1}, {}, Qt::UTC), QDateTime({2024, 5, 9}, {}, Qt::UTC)});
    const auto numbers = [&] {
        QList<RowId> numbers;
        for (const cFahrt &journey : choice->fahrten)
            numbers << journey.fahrt_id;
        return numbers;
    };
    const auto open = [&](const std::function<void(wAssistFahrten &)> &act) {
        const InModal<wAssistFahrten> dialog(act);
        wAssistFahrten({context, nullptr, {}, {}, {{fahrtenwahlKey, QVariant::fromValue(choice)}}}).choose();
        return numbers();
    };
    const auto take = [](wAssistFahrten &window, const std::vector<int> &rows) {
        window.LBBrowser.select(rows);
        window.PBOK.click();
    };
    EXPECT_THAT(open([&](wAssistFahrten &window) { take(window, {2, 3}); }), ElementsAre(3, 4));
    EXPECT_THAT(open([&](wAssistFahrten &window) {
                    picture(window, u"fahrten"_s);
                    for (const Case &c : {Case{{4}, true},
                                          {{1}, true},
                                          {{0, 1}, true},
                                          {{0}, false},
                                          {{2, 3}, false},
                                          {{4, 5}, false},
                                          {{5}, false},
                                          {{}, false}}) {
                        window.LBBrowser.select(c.rows);
                        EXPECT_EQ(window.PBOK.isEnabled(), c.fits) << testing::PrintToString(c.rows);
                    }
                    type(window, u"Basel"_s); // hides number 4
                    press(window, Qt::Key_Return);
                    take(window, {3});
                }),
                ElementsAre(3, 4, 5));

    Answers answers;
    execute(u"DELETE FROM REISEFAHRT"_s);
    EXPECT_THAT(open([&](wAssistFahrten &window) { take(window, {5, 6, 7}); }), ElementsAre(3, 4, 5, 6, 7));
    EXPECT_THAT(answers.messages(),
                ElementsAre(u"Ein oder mehrere Fahrten konnten nicht übernommen werden!"_s));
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
    EXPECT_EQ(open({Qt::Key_Up, Qt::Key_Return}), QDate(2024, 1, 25));
    struct Step {
        QDate from;
        int key;
        QDate to;
    };
    for (const Step &step : {Step{{2024, 1, 31}, Qt::Key_Home, {2024, 2, 28}}, // a Wednesday, too
                             {{2024, 2, 1}, Qt::Key_End, {2024, 1, 4}},
                             {{2024, 3, 1}, Qt::Key_PageUp, {2025, 3, 7}},
                             {{2024, 12, 31}, Qt::Key_PageDown, {2023, 12, 26}}}) {
        field.EFDatum.SetDate(step.from);
        EXPECT_EQ(open({step.key, Qt::Key_Enter}), step.to);
    }
    field.EFDatum.SetDate({2024, 2, 25});
    changes = 0;
    EXPECT_EQ(open({Qt::Key_Left, Qt::Key_Escape}), QDate(2024, 2, 25));
    EXPECT_EQ(changes, 0);
    EXPECT_TRUE(field.EFDatum.hasFocus());
    press(window, Qt::Key_Escape);
    field.EFDatum.ProcessText2Date();
    EXPECT_EQ(field.EFDatum.GetDate(), QDate(2024, 2, 25)) << "it was meant for the calendar";
}

TEST(Calendar, EscapeEntersTodayOnlyWhereNothingElseWasEntered)
{
    cWindow window;
    cDatumKalender field;
    window.setLayout(column({field}));
    window.show();
    const QDate before(2024, 2, 25), today = mDateTime::GetCurrentDate();
    const struct {
        QString typed;
        int key, escapes;
        QDate then;
    } cases[] = {{{}, 0, 1, today},
                 {{}, 0, 2, before},
                 {{}, 0, 3, before},
                 {u"1"_s, 0, 1, before},
                 {u"1"_s, 0, 2, before},
                 {u"1"_s, 0, 3, before},
                 {{}, Qt::Key_Up, 1, {2024, 2, 26}}};
    for (const auto &c : cases) {
        field.CVBKalender.setFocus();
        field.EFDatum.SetDate(before);
        field.EFDatum.setFocus();
        type(window, c.typed);
        if (c.key)
            press(window, c.key);
        for (int i = 0; i < c.escapes; ++i)
            press(window, Qt::Key_Escape);
        field.EFDatum.ProcessText2Date();
        EXPECT_EQ(field.EFDatum.GetDate(), c.then) << qPrintable(c.typed) << c.escapes;
    }
    EXPECT_TRUE(window.isVisible());
}

} // namespace
