/*
 * Tests long list pages, where the database sorts, searches and computes columns, against a
 * logbook of 1000 journeys. The fixture generates the journeys by a formula, so the expected rows
 * and sums can be worked out from the number in their text. One page shows the journeys grouped by
 * vehicle; the other mixes them with their earlier versions and tells the two tables apart by the
 * sign of the key. Saved records are announced to the window by hand, as storing them here does
 * not do so.
 */
#include "business/journeys/fahrtprotokoll.h"
#include "content/detaillist.h"
#include "content/listpage.h"
#include "mainwindow/toypages.h"

#include <QThread>

using testing::ElementsAre;

namespace {

struct JourneyRow : ListRow<cFahrt> {
    using ListRow::ListRow;
    QString matchcode;
    int kilometer = 0;

    const FieldTable &fields() const override
    {
        // Both fields are computed in SQL, which lets the database sort by them. A journey whose
        // driver is not in FAHRER gets no match code. The table is built once and shared by all
        // rows.
        static const FieldTable table = with(
            {computed<&JourneyRow::matchcode>("Matchcode", "SELECT Matchcode FROM FAHRER WHERE PersNr_id "
                                                           "= FAHRT.PersNr_id AND Firma_id = FAHRT.Firma_id"),
             computed<&JourneyRow::kilometer>("Kilometer", "KmStandAnkunft - KmStandAbfahrt")});
        return table;
    }
};

// The logbook as a plain list, with the vehicles at its left.
class Journeys : public LongListPage<JourneyRow> {
public:
    explicit Journeys(const PageCall &call)
        : LongListPage(call, {.columns = columns(),
                              .searched = {u"GrundDerFahrt"_s, u"PersName"_s},
                              .order = u"Fahrzeug_id Fahrt_id"_s,
                              .groupedBy = u"Fahrzeug_id"_s})
    {
        setDetails(LBDetail);
        setCompanion(LBVehicles, u"Fahrzeugliste"_s);
        LBBrowser.NewChange.also([this] { ++changes; });
    }

    // Has to be declared before LBVehicles, which is constructed from it. It stays without rows,
    // since the tests use only the position of the bar beside the list.
    RecordRows<QString> vehicles{{{{.name = u"Fahrzeug"_s}, [](const QString &name) { return Cell(name); }}}};
    bListbox LBVehicles{vehicles};
    DetailList LBDetail;
    int changes = 0;
    // A further filter that a test sets directly. It is read when the page builds its selection,
    // so a change shows only after the next load or search.
    Selection hidden;

    using ListPageBase::load;
    using LongListPage::selected;
    using LongListPage::showColumns;

    // Static because the constructor calls it before the object exists. JourneyLog and the test
    // that switches columns use the same set. In the list these columns count from 1, as column 0
    // is not one of them.
    static std::vector<ListColumn<JourneyRow>> columns()
    {
        return {{u"Grund"_s, u"2*"_s, &cFahrt::grundderfahrt, u"GrundDerFahrt"_s},
                {u"Fahrer"_s, u"1*"_s, &JourneyRow::matchcode, u"Matchcode"_s},
                {u"Kilometer"_s, 80, kilometres, u"Kilometer"_s, Align::Right},
                attachmentColumn<JourneyRow>()};
    }

protected:
    Selection selectionFor(const Dictionary &values) const override
    {
        // Narrows what the base class has built from filter and search text instead of replacing
        // it, so all conditions hold together.
        Selection selection = LongListPage::selectionFor(values);
        selection.narrow(hidden);
        return selection;
    }
    std::unique_ptr<SelectionSum> newSum() override { return std::make_unique<Sum>(CreateQueryContext()); }

private:
    static Cell kilometres(const JourneyRow &row) { return {QString::number(row.kilometer), row.kilometer}; }
    void showDetails() override
    {
        const JourneyRow *journey = selected();
        LBDetail.show({{u"Grund:"_s, journey ? journey->grundderfahrt : QString()}});
    }

    struct Sum : SelectionSum {
        explicit Sum(const iQueryContext &context) : context(context) {}
        void add(const QList<RowId> &records, ErrorList &errors) override
        {
            // Adds to the sum so far, so the records may come in several parts. Records that are
            // no longer stored are not in the result and add nothing.
            for (const JourneyRow &row : list<JourneyRow>(context, errors, withIds(records)))
                kilometres += row.kilometer;
        }
        Totals totals() const override { return {u"Fahrten"_s, {{u"Km"_s, double(kilometres)}}}; }

        // Held by reference, so the context has to outlive the sum.
        const iQueryContext &context;
        int kilometres = 0;
    };
};

// Each journey behind its earlier versions: rows of two tables, which have the same identifiers.
class JourneyLog : public LongListPage<JourneyRow> {
public:
    explicit JourneyLog(const PageCall &call) : LongListPage(call, {.columns = Journeys::columns()}) {}

protected:
    QList<RowId> keys(ErrorList &) override
    {
        QList<RowId> keys;
        // Versions get negative keys, because a version and a journey can have the same _rowid.
        // The last column sorts within one journey: versions by Zaehler, and the journey itself,
        // with 1000, behind them as long as Zaehler stays below that.
        const QString versions = u"SELECT -_rowid, Fahrzeug_id, Fahrt_id, Zaehler FROM FAHRTPROTOKOLL"_s;
        for (const Rows::Row row : CreateQueryContext().GetDB().select(
                 u"SELECT _rowid, Fahrzeug_id, Fahrt_id, 1000 FROM FAHRT UNION ALL %1 ORDER BY 2, 3, 4"_s.arg(
                     versions)))
            keys << row.value(0).toLongLong();
        return keys;
    }
    std::vector<JourneyRow> records(const QList<RowId> &keys, ErrorList &errors) override
    {
        // The loop below relies on one row for each key, in the order of the keys. For a negative
        // key it then fills in the version with the _rowid -key. Only the cFahrt part is
        // overwritten; match code and kilometres stay as the base class delivered them.
        std::vector<JourneyRow> rows = LongListPage::records(keys, errors);
        for (qsizetype i = 0; i < keys.size(); ++i)
            if (keys[i] < 0)
                for (const auto &version :
                     list<cFahrtProtokoll>(CreateQueryContext(), errors, withIds({-keys[i]})))
                    static_cast<cFahrt &>(rows[i]) = version;
        return rows;
    }
};

struct LongLists : MainWindow {
    LongLists()
    {
        setKinds(
            {{Content::Fahrten,
              u"Fahrten"_s,
              {Noun::Die, u"Fahrt"_s, u"Fahrten"_s, Noun::Numerous},
              u"wFahrten"_s,
              ContentArt::Eingabe,
              Access::Fahrten,
              u"Fahrtenbuch"_s,
              u"compass"_s,
              createPage<Journeys>},
             {.content = Content::NeuInVersion, .name = u"Protokoll"_s, .page = createPage<JourneyLog>}});
        execute(u"INSERT INTO FAHRER (_version, Firma_id, PersNr_id, Matchcode) VALUES (1, 1, '1', 'Zoe'), "
                "(1, 1, '2', 'Abel')"_s);
        // Row i has the text "Fahrt i" and _rowid i + 1. Odd i belong to vehicle 1 and even i to
        // vehicle 2, so the list begins with Fahrt 1, 3, 5 and ends with Fahrt 998. Drivers go
        // round from 1 to 3, of which 3 does not exist, and the kilometres are i % 7.
        execute(
            u"INSERT INTO FAHRT (_version, _timestamp, Firma_id, Fahrzeug_id, Fahrt_id, Status, PersNr_id, "
            "GrundDerFahrt, KmStandAbfahrt, KmStandAnkunft) WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL "
            "SELECT i + 1 FROM n WHERE i < 999) SELECT 1, '2024-01-01', 1, 2 - i % 2, i / 2 + 1, 0, "
            "i % 3 + 1, 'Fahrt ' || i, 0, i % 7 FROM n"_s);
        // Source_id 4 is the journey with i = 3, so Fahrt 3 is the only one with an attachment.
        execute(u"INSERT INTO ATTACHMENTITEM (_version, Firma_id, Source, Source_id) VALUES (1, 1, 11, 4)"_s);
        window.show();
        activate(window);
        EXPECT_TRUE(window.AddContent(Content::Fahrten));
        QApplication::processEvents();
    }

    Journeys &page() { return dynamic_cast<Journeys &>(*window.contentAktuell()); }
    bListbox &list() { return page().LBBrowser; }
    QString first(int column) { return list().model()->index(0, column).data().toString(); }
    // Stores a journey without telling the window; the test has to call changed() with the
    // returned id.
    RowId stored(const QString &reason)
    {
        cFahrt journey(context);
        journey.firma_id = 1;
        journey.fahrzeug = 1;
        journey.grundderfahrt = reason;
        EXPECT_TRUE(journey.Save(errors, false)) << said();
        return journey.GetRowID();
    }

    wContentWindow window{context};
};

} // namespace

TEST_F(LongLists, AreSortedAndSearchedByTheDatabase)
{
    EXPECT_EQ(list().ListCount(), 1000);
    EXPECT_EQ(first(1), u"Fahrt 1"_s);
    EXPECT_EQ(list().model()->index(999, 1).data().toString(), u"Fahrt 998"_s);
    picture(window, u"journeys"_s);

    // Vehicle by vehicle, also by what the database computes.
    list().sortBy(3, -1);
    EXPECT_EQ(first(3), u"6"_s);
    EXPECT_EQ(list().model()->index(500, 3).data().toString(), u"6"_s);
    list().sortBy(2);
    // Journeys of the driver 3 have no match code and come first in ascending order.
    EXPECT_EQ(first(2), QString());
    list().sortBy(4, -1);
    EXPECT_EQ(first(1), u"Fahrt 3"_s); // with an attachment

    page().CmdAction(cmd_searchText, u"fahrt 99"_s);
    // Fahrt 99 and Fahrt 990 to 999 make 11. The odd ones, of vehicle 1, come first, so descending
    // order begins with Fahrt 999.
    EXPECT_EQ(list().ListCount(), 11);
    list().sortBy(1, -1);
    EXPECT_EQ(first(1), u"Fahrt 999"_s);
}

// Without reading all rows.
TEST_F(LongLists, GoToWhatIsTyped)
{
    list().setFocus();
    list().setListIndex(0);
    type(list(), u"fahrt 42"_s);
    // Fahrt 42 and 420 are even and belong to vehicle 2, so the first match from the top is Fahrt
    // 421.
    EXPECT_EQ(texts(list(), 1).value(list().ListIndex()), u"Fahrt 421"_s);
    list().sortBy(2);
    list().setListIndex(0);
    // Within the input interval of the keyboard the "z" would be added to the text typed before;
    // after the pause it begins a new one.
    QThread::msleep(QApplication::keyboardInputInterval() + 1);
    type(list(), u"z"_s);
    EXPECT_EQ(texts(list(), 2).value(list().ListIndex()), u"Zoe"_s);
}

TEST_F(LongLists, TakeOverWhatWasSaved)
{
    list().setListIndex(3);
    const RowId edited = list().GetRowID();
    execute(u"UPDATE FAHRT SET GrundDerFahrt = 'Messe' WHERE _rowid = ?"_s, {edited});
    changed(1, Content::Fahrten, edited);
    EXPECT_EQ(page().LBDetail.rows.cell(0, 1).text, u"Messe"_s);
    EXPECT_EQ(list().ListIndex(), 3);

    // Also what neither filter nor search text let through; both stay.
    page().hidden.where = u"Gedruckt"_s;
    page().CmdAction(cmd_searchText, u"nichts"_s);
    EXPECT_EQ(list().ListCount(), 0);
    const RowId added = stored(u"Kunde"_s);
    changed(1, Content::Fahrten, added, cDialogParams::New);
    // The edited journey is not in the list now and was not announced as new, so it must not
    // appear. Only the new one does.
    changed(1, Content::Fahrten, edited);
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"Kunde"_s));
    EXPECT_EQ(page().allgSuchText, u"nichts"_s);

    window.AddContent(Content::KeineAuswahl);
    // The page is not the current one while these two arrive. When it comes back it has to add
    // them in this order and select the last.
    changed(1, Content::Fahrten, stored(u"Bank"_s), cDialogParams::New);
    changed(1, Content::Fahrten, stored(u"Post"_s), cDialogParams::Duplicate);
    window.AddContent(Content::Fahrten);
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"Kunde"_s, u"Bank"_s, u"Post"_s));
    EXPECT_EQ(list().ListIndex(), 2);
    // A real load applies filter and search again and so drops the three rows that had been let
    // in.
    page().load();
    EXPECT_EQ(list().ListCount(), 0);

    page().CmdAction(cmd_showRecord, added);
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"Kunde"_s));
    page().CmdAction(cmd_showRecord, 99999); // there is none
    EXPECT_EQ(list().ListCount(), 0);
}

TEST_F(LongLists, AddUpTheSelectionWhileTheUserGoesOn)
{
    struct Palette : ContentObserver {
        void pageInforms(cContentViewContainer &, InfoTyp typ, const Dictionary &values) override
        {
            if (typ == InfoTyp::Summen && values.has(u"Summen"_s))
                seen += values.value(u"Summen"_s).value<Totals>().rows[0].value;
        }
        QList<double> seen;
    } palette;
    const int before = page().changes;
    list().SelectAll();
    list().setListIndex(3); // nobody waits for the sum of all
    // The sum is made later, not during the selection. The one for all rows is overtaken by the
    // selection of row 3 and never arrives.
    EXPECT_EQ(palette.seen.size(), 0);
    waitUntil([&] { return !palette.seen.isEmpty(); });
    list().SelectAll();
    waitUntil([&] { return palette.seen.size() > 1; });
    // Row 3 is Fahrt 7 with 7 % 7 = 0 kilometres. For all rows, 142 full rounds of 0 to 6 give 142
    // * 21 = 2982, and the last six journeys add 0 to 5, which makes 2997.
    EXPECT_THAT(palette.seen, ElementsAre(0, 2997));
    EXPECT_EQ(page().changes, before + 3);
    EXPECT_TRUE(page().IsEigenschaft(cmd_delete)); // the commands have learnt of it, too
}

TEST_F(LongLists, TellRowsOfTwoTablesApart)
{
    cFahrt journey(context);
    ASSERT_TRUE(journey.Load(2, errors)) << said(); // the first one of the list
    // Each save keeps the state before it as a version. The log therefore shows Fahrt 1 and Messe
    // as versions and then Kunde, the journey as it is now.
    for (const QString &reason : {u"Messe"_s, u"Kunde"_s}) {
        journey.grundderfahrt = reason;
        ASSERT_TRUE(journey.Save(errors, false)) << said();
    }
    window.AddContent(Content::NeuInVersion);
    bListbox &log = dynamic_cast<JourneyLog &>(*window.contentAktuell()).LBBrowser;
    EXPECT_THAT(texts(log, 1).first(4), ElementsAre(u"Fahrt 1"_s, u"Messe"_s, u"Kunde"_s, u"Fahrt 3"_s));
    log.setListIndex(1); // the version 2, and not the journey 2
    window.command(u"ViewUpdate"_s)->trigger();
    EXPECT_THAT(log.selectedRows(), ElementsAre(1));
    // A version reports no row id, so a command cannot take it for the journey with the same
    // number.
    EXPECT_EQ(log.GetRowID(), 0);
}

TEST_F(LongLists, SwitchBetweenSetsOfColumns)
{
    page().SPCompanion.setPosition(220);
    // The hidden column belongs to the set without a name. It must still be hidden after the set
    // Protokoll was shown in between, although the same columns are passed in afresh.
    list().RemoveShowColumn(2);
    page().showColumns({{u"Grund"_s, u"1*"_s, &cFahrt::grundderfahrt}, {u"Zeile"_s, 40, &cFahrt::notizen}},
                       u"Protokoll"_s);
    EXPECT_EQ(list().model()->columnCount(), 3);
    EXPECT_EQ(list().ListCount(), 1000);
    page().showColumns(Journeys::columns(), {});
    EXPECT_FALSE(list().columnSet().IsColumnSichtbar(2));

    wContentWindow other(context);
    other.show();
    ASSERT_TRUE(other.AddContent(Content::Fahrten));
    EXPECT_EQ(dynamic_cast<Journeys &>(*other.contentAktuell()).SPCompanion.Position(), 220);
}
