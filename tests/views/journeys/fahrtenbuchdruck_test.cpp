#include "business/firm/vorgaben.h"
#include "business/journeys/logbook.h"
#include "core/edition.h"
#include "forms/printdialog.h"
#include "support/page.h"
#include "support/pdftext.h"
#include "support/progresses.h"
#include "views/journeys/fahrtenverwaltung.h"

#include <sqlite3.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

struct PrintedLogbook : PageOf<Logbook, wFahrtenVerwaltung, Content::Fahrten> {
    std::vector<cFormData> documents;

    bool isReading() const
    {
        sqlite3 *const file = context.GetDB().handle(); // not of a server
        sqlite3_stmt *statement = file ? sqlite3_next_stmt(file, nullptr) : nullptr;
        while (statement && !sqlite3_stmt_busy(statement))
            statement = sqlite3_next_stmt(file, statement);
        return statement;
    }
    void print(const std::function<void()> &command)
    {
        const InModal<wFormularDrucken> dialog([&](wFormularDrucken &shown) {
            documents.assign(shown.formData.begin(), shown.formData.end());
            EXPECT_FALSE(isReading()) << "others couldn't write while the dialog is open";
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
    QString text(const QString &name) const { return documents[0].documentData.find(name)->text(); }

    // Two journeys on each working day, with streets, stops, and reasons of one or two lines.
    void addYear(int journeys)
    {
        const QList<cAdresse> places{{u"80331"_s, u"München"_s, u"Marienplatz 4"_s},
                                     {u"4020"_s, u"Linz"_s, u"Hafenstraße 12"_s},
                                     {u"78628"_s, u"Rottweil-Göllsdorf"_s, u"Alfred-Döblin-Straße 117a"_s}};
        const QStringList reasons{u"Besprechung, Huemer KG"_s, u"Angebot, Bauhof Dachau"_s,
                                  u"Abnahme der Straßenfräse beim Kunden, Übergabe an Frau Größl"_s};
        int km = 12000;
        for (int i = 0; i < journeys; ++i) {
            const QDate day = QDate(2025, 1, 2).addDays(i / 2 + i / 12);
            cFahrt journey(context);
            journey.firma_id = 1;
            journey.fahrzeug = 1;
            journey.fahrerName = i % 3 ? u"Huber, Petra"_s : u"Meier, Max"_s;
            journey.art = i % 8 == 3 ? cFahrt::Arbeit : i % 9 == 4 ? cFahrt::Privat : cFahrt::Dienstlich;
            journey.datumvon = mDateTime::moment(day, QTime(i % 2 ? 16 : 8, 5));
            journey.datumbis = mDateTime::moment(day, QTime(i % 2 ? 17 : 9, 55));
            journey.kmstandabfahrt = km;
            journey.kmstandankunft = km += 17 + i * 37 % 270;
            journey.strecke = {places[i % 3], places[(i + 1) % 3], {}};
            journey.grundderfahrt = reasons[i / 2 % 3];
            ASSERT_TRUE(journey.Save(errors, false)) << said();
        }
    }
};

// The numbers at the end of a line.
QList<int> numbersOf(const QString &line)
{
    static const QRegularExpression number(u"(?<=\\s{2})[\\d.]+(?=\\s{2}|$)"_s);
    QList<int> numbers;
    for (const QRegularExpressionMatch &match : number.globalMatch(line))
        numbers << match.captured().remove(u'.').toInt();
    return numbers;
}

} // namespace

TEST_F(PrintedLogbook, HoldsWhatIsListed)
{
    add(1, u"A1"_s);
    const QDateTime today = mDateTime::moment(mDateTime::GetCurrentDate());
    execute(u"UPDATE FAHRT SET DatumVon = ?1, DatumBis = ?1"_s, {today});
    open().filter.ResetFilter(); // the present year
    page().CmdAction(cmd_update);
    const RowId other = add(2, u"B1"_s).GetRowID(); // in 2024
    changed(1, Content::Fahrten, other, cDialogParams::New);
    EXPECT_EQ(page().LBBrowser.ListCount(), 2);
    print(u"Drucken Fahrtenbuch..."_s);
    EXPECT_THAT(reasons(u"Fahrt"_s), ElementsAre(u"A1"_s));
    EXPECT_EQ(page().LBBrowser.ListCount(), 1);
}

TEST_F(PrintedLogbook, ShowsThatManyJourneysAreRead)
{
    execute(u"INSERT INTO FAHRT (Firma_id, Fahrzeug_id, Fahrt_id, Status, Art, DatumVon, DatumBis, "
            "KmStandAbfahrt, KmStandAnkunft) WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n "
            "WHERE i < 10000) SELECT 1, 1, i, 0, 1, DATETIME('2024-01-01', i || ' hours'), "
            "DATETIME('2024-01-01', i || ' hours'), 1000 + i, 1001 + i FROM n"_s);
    open();
    const Progresses progresses;
    for (const QString &form : {u"Drucken Fahrtenbuch..."_s, u"Drucken Fahrtenbuch (Finanzamt)..."_s})
        print(form);
    EXPECT_THAT(progresses.shown, ElementsAre(u"Fahrten lesen... 10000"_s, u"Fahrten lesen... 10000"_s));
}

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
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Fahrtenbuch (diverse Fahrzeuge), 2024-05");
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

TEST_F(PrintedLogbook, NamesEachVehicleAboveItsJourneys)
{
    cFahrt home = next(1, u"A1"_s);
    home.strecke.ziel = home.strecke.start;
    ASSERT_TRUE(home.Save(errors)) << said();
    add(1, u"A2"_s);
    add(2, u"B1"_s);
    open();
    print(u"Drucken Fahrtenbuch..."_s);
    const QString printed = pdfText(u"Fahrtenliste"_s, documents).simplified();
    for (const QString &part :
         {u"ZH 1, Panda 1 Mi 01.05. 08:00–09:00 Zürich, Weg 1 – Zürich, Weg 1 A1"_s, u"Zürich – Bern A2"_s,
          u"ZH 2, Polo 1 Mi 01.05. 08:00–09:00 Zürich, Weg 1 – Bern B1"_s})
        EXPECT_TRUE(printed.contains(part)) << part.toStdString() << " is not in " << printed.toStdString();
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
        EXPECT_EQ(documents[1].metaData.dateiName(), u"Fahrtenbuch, ZH 2, 2024-05");
        EXPECT_THAT(page().filter.fahrzeuge, IsEmpty()) << "the page still shows all vehicles";
    }
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Fahrtenbuch, ZH 1, 2024-05");
    print([&] { page().CmdAction(cmd_listPrint); });
    EXPECT_FALSE(documents[0].Table(u"Fahrt"_s)) << "the log alone";
    EXPECT_EQ(reasons(u"FahrtProtokoll"_s).size(), 4);
}

// A search that was forgotten would turn 1 of 3 journeys into "Dienstlich 100,00 %".
TEST_F(PrintedLogbook, TellsTheTaxOfficeSharesOfAllJourneysOnly)
{
    for (const QString &reason : {u"A1"_s, u"A2"_s, u"A3"_s})
        add(1, reason);
    execute(u"UPDATE FAHRT SET Art = 1, Gedruckt = 1 WHERE GrundDerFahrt = 'A2'"_s);
    open().LBAuswahlFahrzeug.setListIndex(0);
    const auto printed = [&] {
        page().CmdAction(cmd_update);
        print(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
        return pdfText(u"Fahrtenbuch"_s, documents);
    };
    const struct {
        QString value;
        QVariant chosen;
        bool isWhole;
    } cases[] = {{u"statusDruck"_s, 1, true},
                 {u"art"_s, 1, false},
                 {u"grund"_s, u"A"_s, false},
                 {u"kostenstelle"_s, QString(), true}};
    for (const Edition edition : {Edition::Zephon, Edition::Tollwick}) {
        setEdition(edition);
        for (const auto &[value, chosen, isWhole] : cases) {
            page().filter.SetValue4Tag(value, chosen);
            const QString text = printed();
            EXPECT_EQ(text.contains(u'%'), isWhole) << value.toStdString();
            EXPECT_EQ(text.contains(u"Kilometerstand 1.000 bis"_s), isWhole) << value.toStdString();
            EXPECT_EQ(text.contains(u"Auszug: nicht alle Fahrten"_s), !isWhole) << value.toStdString();
            EXPECT_EQ(documents[0].metaData.dateiName(),
                      u"Fahrtenbuch, ZH 1, 2024-05"_s + (isWhole ? u""_s : u", Auszug"_s));
            page().filter.ResetFilter();
            page().filter.SetPeriod({.art = Period::ALLE_JAHRE});
        }
        page().CmdAction(cmd_searchText, u"A1"_s);
        EXPECT_FALSE(printed().contains(u'%'));
        page().CmdAction(cmd_searchText, QString());
    }
}

TEST_F(PrintedLogbook, EachPartOfAYearHasItsOwnFile)
{
    add(1, u"A1"_s);
    add(1, u"A2"_s);
    execute(u"UPDATE FAHRT SET DatumVon = '2024-06-03 08:00:00' WHERE GrundDerFahrt = 'A2'"_s);
    open();
    const auto file = [&](const Period &period) {
        page().filter.SetPeriod(period);
        page().CmdAction(cmd_update);
        print(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
        return documents[0].metaData.dateiName();
    };
    EXPECT_EQ(file({.art = Period::ALLE_JAHRE}), u"Fahrtenbuch, ZH 1, 2024");
    EXPECT_EQ(file(Period::of({{2024, 1, 1}, {2024, 12, 31}})), u"Fahrtenbuch, ZH 1, 2024");
    EXPECT_EQ(file(Period::of({{2024, 4, 1}, {2024, 6, 30}})), u"Fahrtenbuch, ZH 1, 2024-04 bis 2024-06");
    EXPECT_EQ(file(Period::of({{2023, 7, 1}, {2024, 6, 30}})), u"Fahrtenbuch, ZH 1, 2023-07 bis 2024-06")
        << "the next business year has journeys of 2024, too";
}

TEST_F(PrintedLogbook, AYearCanBeFollowedFromPageToPage)
{
    constexpr int journeys = 570;
    addYear(journeys);
    open();
    page().LBAuswahlFahrzeug.setListIndex(0);
    print(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
    const QStringList pages = pdfText(u"Fahrtenbuch"_s, documents).split(u'\f', Qt::SkipEmptyParts);
    EXPECT_LE(pages.size(), 27);
    int count = 0, reading = 12000, driven = 0, carried = 0;
    for (const QString &page : pages) {
        EXPECT_TRUE(page.contains(u"Seite %1 von %2"_s.arg(pages.indexOf(page) + 1).arg(pages.size())));
        EXPECT_TRUE(page.contains(u"ZH 1"_s)) << "the plate";
        for (const QString &line : page.split(u'\n')) {
            const QList<int> numbers = numbersOf(line);
            if (line.trimmed().startsWith(u"Übertrag"_s)) {
                EXPECT_EQ(numbers.value(0), reading);
                EXPECT_EQ(std::accumulate(numbers.begin(), numbers.end(), 0), reading + driven);
                ++carried;
            } else if (line.trimmed().startsWith(u"Summe"_s)) {
                EXPECT_EQ(std::accumulate(numbers.begin(), numbers.end(), 0), driven);
            } else if (line.trimmed().startsWith(QString::number(count + 1) + u' ')) {
                ASSERT_GE(numbers.size(), 3) << line.toStdString();
                const auto own = numbers.last(3);
                EXPECT_EQ(own[0], reading);
                reading = own[1];
                EXPECT_EQ(own[2], own[1] - own[0]);
                driven += own[2];
                ++count;
            }
        }
    }
    EXPECT_GE(carried, 2 * (pages.size() - 2)) << "the last page may have the log only";
    EXPECT_EQ(count, journeys);
    EXPECT_EQ(driven, total(u"FB_GesamtKmGefahren"_s));
}

TEST_F(PrintedLogbook, SaysOnceWhatItsRowsHaveInCommon)
{
    cFahrt late = next(1, u"A1"_s);
    late.datumbis = mDateTime::moment(late.datumvon.date().addDays(1), QTime(1, 30));
    ASSERT_TRUE(late.Save(errors)) << said();
    cFahrt journey = next(1, u"A2"_s);
    journey.fahrerName = u"Blau, Max"_s;
    journey.strecke.start = {u"3011"_s, u"Bern"_s, {}};
    ASSERT_TRUE(journey.Save(errors)) << said();
    execute(u"UPDATE FAHRT SET Kennzeichen = 'BE 7' WHERE GrundDerFahrt = 'A1'"_s);
    open();
    page().LBAuswahlFahrzeug.setListIndex(0);
    page().filter.SetValue4Tag(u"chronologisch"_s, false);
    page().CmdAction(cmd_update);
    page().LBBrowser.sortBy(12, -1);
    print(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
    EXPECT_THAT(reasons(u"Fahrt"_s), ElementsAre(u"A1"_s, u"A2"_s)) << "by their numbers";
    EXPECT_EQ(total(u"FB_Jahr"_s), 2024);
    EXPECT_EQ(text(u"FB_Fahrerliste"_s), u"R = Rot, Eva · B = Blau, Max");
    const QString printed = pdfText(u"Fahrtenbuch"_s, documents).simplified();
    for (const QString &part : {u"Mi 01.05. 08:00–01:30 Zürich, Weg 1 – Bern A1 R 1.000 1.050 50"_s,
                                u"bis Do 02.05. BE 7"_s, u"Bern – Bern A2 B"_s})
        EXPECT_TRUE(printed.contains(part)) << part.toStdString() << " is not in " << printed.toStdString();
    const QLocale before;
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Switzerland));
    EXPECT_FALSE(pdfText(u"Fahrtenbuch"_s, documents).contains(u"00,00 %"_s)) << "the total, as its parts";
    QLocale::setDefault(before);

    execute(u"UPDATE FAHRT SET PersName = 'Rau, Ida', DatumVon = '2023-12-31' WHERE GrundDerFahrt = 'A2'"_s);
    print(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
    EXPECT_EQ(total(u"FB_Jahr"_s), 0) << "the days carry it";
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Fahrtenbuch, ZH 1, 2023-2024");
    EXPECT_EQ(text(u"FB_Fahrerliste"_s), u"1 = Rot, Eva · 2 = Rau, Ida");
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
    EXPECT_EQ(documents[0].metaData.dateiName(), u"Belege Fahrtenbuch, ZH 1, 2024-05");
    page().LBAuswahlFahrzeug.select({}); // for all vehicles it still says when and which one it was
    print(u"Drucken Belegliste..."_s);
    EXPECT_TRUE(documents[0].documentData.find(u"FB_Auswahl"_s)->text().contains(u"Zeitraum: "_s));
    EXPECT_EQ(column(u"Beleg"_s, u"B_Kennzeichen"_s).first(), u"ZH 1"_s);

    print(u"Drucken Fahrtenbuch..."_s);
    EXPECT_THAT(column(u"Beleg"_s, u"B_FahrtGrund"_s), ElementsAre(u"A2"_s, u"A2"_s));
    EXPECT_THAT(column(u"Beleg"_s, u"B_SummeSW"_s).first(), u"10.77"_s);
}

TEST_F(PrintedLogbook, IsClosedForTheTaxOfficeAsTheFirmWantsIt)
{
    add(1, u"A1"_s);
    add(2, u"B1"_s);
    cVorgaben defaults(context);
    defaults.firma_id = 1;
    const struct {
        Edition edition;
        bool closes, asks, withJourneys;
        Answer answer;
        qsizetype questions;
        int closed;
        Done printed = Done::Everything;
    } cases[] = {
        {Edition::Tollwick, true, false, true, Answer::Ok, 0, 0},
        {Edition::Zephon, false, false, true, Answer::Ok, 0, 0},
        {Edition::Zephon, false, true, true, Answer::Cancel, 1, 0},
        {Edition::Zephon, false, true, false, Answer::Ok, 0, 0},
        {Edition::Zephon, false, false, true, Answer::Ok, 0, 0, Done::SomePages},
        {Edition::Zephon, true, false, true, Answer::Ok, 1, 0, Done::SomePages}, // it is said how to do it
        {Edition::Zephon, false, true, true, Answer::Ok, 1, 2},
        {Edition::Zephon, false, true, true, Answer::Ok, 0, 2}, // they are closed already
        {Edition::Zephon, true, false, true, Answer::Ok, 0, 2},
    };
    for (const auto &c : cases) {
        if (c.closes)
            execute(u"UPDATE FAHRT SET Gedruckt = 0"_s);
        setEdition(c.edition);
        defaults.fahrtenbuchBericht.druckMark = c.closes;
        defaults.fahrtenbuchBericht.frageDruckMark = c.asks;
        ASSERT_TRUE(defaults.Save(errors)) << said();
        open();
        questions.clear();
        answer = c.answer;
        {
            const InModal<wFormularDrucken> dialog([&](wFormularDrucken &shown) {
                shown.formData[0].SetDocumentValue(u"Mit_Fahrtenbuch"_s, c.withJourneys);
                shown.formData[1].SetDocumentValue(u"Mit_Fahrtenbuch"_s, c.withJourneys);
                shown.status = c.printed;
                shown.close();
            });
            choose(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
        }
        EXPECT_EQ(questions.size(), c.questions) << &c - cases;
        EXPECT_EQ(selected(u"SELECT 1 FROM FAHRT WHERE Gedruckt"_s).size(), c.closed) << &c - cases;
    }
    setEdition(Edition::Tollwick);
}

// Two clerks: while one looks at the preview and then at the question, the other one works on.
TEST_F(PrintedLogbook, ClosesOnlyWhatIsOnPaper)
{
    const cFahrt kept = add(1, u"A1"_s), corrected = add(1, u"A2"_s), closed = add(1, u"A3"_s);
    cFahrt removed = add(2, u"B1"_s);
    cVorgaben defaults(context);
    defaults.firma_id = 1;
    defaults.fahrtenbuchBericht.frageDruckMark = true;
    ASSERT_TRUE(defaults.Save(errors)) << said();
    setEdition(Edition::Zephon);
    open();
    const auto ask = Session::current().ask;
    Session::current().ask = [&](const Question &question) {
        if (question.ok == u"Markieren") {
            EXPECT_TRUE(removed.Entfernen(errors)) << said();
            EXPECT_TRUE(cFahrt::SetGedruckt(context, {std::make_shared<cFahrt>(closed)}, true, errors));
        }
        return ask(question);
    };
    const auto printAndMark = [&](const std::function<void()> &meanwhile) {
        questions.clear();
        const InModal<wFormularDrucken> dialog([&](wFormularDrucken &shown) {
            meanwhile();
            shown.status = Done::Everything;
            shown.close();
        });
        choose(u"Drucken Fahrtenbuch (Finanzamt)..."_s);
    };
    printAndMark([&] {
        cFahrt journey = corrected;
        journey.grundderfahrt = u"A2 neu"_s;
        EXPECT_TRUE(journey.Save(errors)) << said();
    });
    const auto closedOnes = [&] { return selected(u"SELECT GrundDerFahrt FROM FAHRT WHERE Gedruckt"_s); };
    EXPECT_THAT(closedOnes(), ElementsAre(u"A1"_s, u"A3"_s));
    ASSERT_EQ(questions.size(), 2);
    EXPECT_EQ(questions[1].explanation,
              u"Nicht als gedruckt markiert: ZH 1 am 02.05.2024, ZH 2 am 01.05.2024"_s);

    Session::current().ask = ask;
    printAndMark([] {});
    EXPECT_EQ(questions.size(), 1) << "nothing more to say";
    EXPECT_THAT(closedOnes(), ElementsAre(u"A1"_s, u"A2 neu"_s, u"A3"_s));
    EXPECT_EQ(selected(u"SELECT _version FROM FAHRT WHERE _rowid = %1"_s.arg(kept.GetRowID())),
              QStringList(u"2"_s))
        << "it was closed before";
    setEdition(Edition::Tollwick);
}
