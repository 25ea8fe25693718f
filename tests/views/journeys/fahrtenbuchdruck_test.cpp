#include "business/journeys/logbook.h"
#include "forms/printdialog.h"
#include "support/page.h"
#include "views/journeys/fahrtenverwaltung.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

struct PrintedLogbook : PageOf<Logbook, wFahrtenVerwaltung, Content::Fahrten> {
    std::vector<cFormData> documents;

    void print(const std::function<void()> &command)
    {
        const InModal<wFormularDrucken> dialog([&](wFormularDrucken &shown) {
            documents.assign(shown.formData.begin(), shown.formData.end());
            shown.close();
        });
        command();
    }
    void print(const QString &caption)
    {
        print([&] { choose(caption); });
    }
    QStringList column(const QString &table, const QString &name, size_t document = 0) const
    {
        QStringList texts;
        if (const cFormDataTable *found = documents[document].Table(table))
            for (const cFormDataTable::Row &row : found->rows) {
                const ScriptValue &value = row[found->columns.value(name).toInt()];
                texts << (value.is(mZBCalc::text) ? value.text() : QString::number(value.number()));
            }
        return texts;
    }
    QStringList reasons(const QString &table, size_t document = 0) const
    {
        return column(table, u"FB_GrundDerFahrt"_s, document);
    }
    double total(const QString &name) const { return documents[0].documentData.find(name)->number(); }
};

} // namespace

TEST_F(PrintedLogbook, IsAsTheListShowsIt)
{
    add(1, u"A1"_s);
    add(1, u"A2"_s);
    add(2, u"B1"_s);
    execute(u"UPDATE FAHRT SET KmStandAbfahrt = KmStandAbfahrt + 5 WHERE GrundDerFahrt = 'A2'"_s);
    open();
    print(u"Drucken Fahrtenbuch..."_s);
    ASSERT_EQ(documents.size(), 1);
    EXPECT_THAT(reasons(u"Fahrt"_s), ElementsAre(u"A1"_s, u"A2"_s, u"B1"_s));
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Fahrtenbuch (diverse Fahrzeuge)");
    EXPECT_THAT(column(u"Fahrt"_s, u"FB_Luecke"_s), ElementsAre(u"0"_s, u"1"_s, u"0"_s));

    page().filter.SetValue4Tag(u"chronologisch"_s, false);
    page().CmdAction(cmd_update);
    page().LBBrowser.sortBy(12, -1); // the arrivals
    print(u"Drucken Fahrtenbuch..."_s);
    EXPECT_THAT(reasons(u"Fahrt"_s), ElementsAre(u"A2"_s, u"A1"_s, u"B1"_s));
    page().CmdAction(cmd_searchText, u"A2"_s);
    print(u"Drucken Fahrtenbuch..."_s);
    EXPECT_THAT(reasons(u"Fahrt"_s), ElementsAre(u"A2"_s));
    EXPECT_TRUE(documents[0].documentData.find(u"FB_Filter"_s)->text().endsWith(u" / Suche: 'A2'"))
        << "a logbook that lacks journeys says so";
}

TEST_F(PrintedLogbook, GivesTheTaxOfficeEachVehicleWithItsLog)
{
    cFahrt journey = add(1, u"A1"_s);
    journey.grundderfahrt = u"A1 neu"_s;
    ASSERT_TRUE(journey.Save(errors)) << said();
    add(1, u"A2"_s);
    cFahrt last = add(1, u"A3"_s);
    ASSERT_TRUE(last.Entfernen(errors)) << said();
    add(2, u"B1"_s);
    execute(u"UPDATE FAHRT SET Art = 1 WHERE GrundDerFahrt = 'A2'"_s);
    execute(u"UPDATE FAHRZEUG SET Art = Fahrzeug_id"_s);
    iCurrentFirm::ClearCache();
    open();
    for (const bool inLog : {false, true}) {
        page().filter.SetValue4Tag(u"protokoll"_s, inLog);
        page().filter.fahrzeuge.clear();
        page().LBAuswahlFahrzeug.SelectNone();
        page().CmdAction(cmd_update);
        print(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
        EXPECT_THAT(reasons(u"Fahrt"_s), ElementsAre(u"A1 neu"_s, u"A2"_s)) << inLog;
        EXPECT_THAT(reasons(u"FahrtProtokoll"_s), ElementsAre(u"A1"_s, u"A1 neu"_s, u"A2"_s, u"A3"_s));
        EXPECT_EQ(total(u"FB_PrivatGesamtProzent"_s), 50);
        EXPECT_EQ(total(u"FB_GesamtKmEnde"_s), 1100);
        EXPECT_TRUE(documents[0].documentData.find(u"Mit_DeckBlatt"_s)->boolean());
        if (inLog) // which is that of one vehicle
            continue;
        ASSERT_EQ(documents.size(), 2);
        EXPECT_THAT(reasons(u"Fahrt"_s, 1), ElementsAre(u"B1"_s));
        EXPECT_EQ(documents[1].documentData.find(u"FB_Fahrzeugart"_s)->number(), 2);
        EXPECT_EQ(documents[1].metaData.dateiName(), u"Fahrtenbuch, ZH 2");
        EXPECT_THAT(page().filter.fahrzeuge, IsEmpty()) << "the page still shows all vehicles";
    }
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Fahrtenbuch, ZH 1");
    print([&] { page().CmdAction(cmd_listPrint); });
    EXPECT_FALSE(documents[0].Table(u"Fahrt"_s)) << "the log alone";
    EXPECT_EQ(reasons(u"FahrtProtokoll"_s).size(), 4);
}

TEST_F(PrintedLogbook, ListsItsReceiptsJourneyByJourney)
{
    add(1, u"A1"_s);
    open();
    EXPECT_THAT(menu(), Not(Contains(u"Drucken Belegliste..."_s)));

    cFahrt journey = next(1, u"A2"_s);
    journey.belege = {receipt(u"P-1"_s, 1077), receipt(u"P-2"_s, 500)};
    journey.belege[0]->steuersatz = u"N77"_s;
    journey.belege[1]->waehrung = u"EUR"_s;
    journey.belege[1]->kurs = 0.95;
    journey.belege[1]->faktor = 1;
    ASSERT_TRUE(journey.Save(errors)) << said();
    page().LBAuswahlFahrzeug.setListIndex(0);
    print(u"Drucken Belegliste..."_s);
    EXPECT_THAT(column(u"Beleg"_s, u"B_Art"_s),
                ElementsAre(u"FahrtID: 2, Start: Zürich, Ziel: Bern"_s, u"Taxi"_s, u"Taxi"_s,
                            u"Summe Belege zu FahrtID 2"_s));
    EXPECT_THAT(column(u"Beleg"_s, u"B_ZeilenArt"_s), ElementsAre(u"1"_s, u"0"_s, u"0"_s, u"2"_s));
    EXPECT_THAT(column(u"Beleg"_s, u"B_Steuerbetrag"_s), ElementsAre(u"0"_s, u"0.77"_s, u"0"_s, u"0.77"_s));
    EXPECT_EQ(column(u"Beleg"_s, u"B_BetragFW"_s).last(), u"0"_s) << "of two currencies";
    const double sum = column(u"Beleg"_s, u"B_BetragSW"_s).last().toDouble();
    EXPECT_DOUBLE_EQ(sum, (journey.belege[0]->summeSW + journey.belege[1]->summeSW) / 100);
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Belege Fahrtenbuch, ZH 1");
    page().LBAuswahlFahrzeug.select({}); // for all vehicles it still says when and which one it was
    print(u"Drucken Belegliste..."_s);
    EXPECT_TRUE(documents[0].documentData.find(u"FB_Auswahl"_s)->text().contains(u"Zeitraum: "_s));
    EXPECT_EQ(column(u"Beleg"_s, u"B_Kennzeichen"_s).first(), u"ZH 1"_s);

    print(u"Drucken Fahrtenbuch..."_s);
    EXPECT_THAT(column(u"Beleg"_s, u"B_FahrtGrund"_s), ElementsAre(u"A2"_s, u"A2"_s));
    EXPECT_THAT(column(u"Beleg"_s, u"B_SummeSW"_s).first(), u"10.77"_s);
}
