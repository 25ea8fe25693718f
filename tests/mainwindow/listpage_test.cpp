/*
 * Tests list pages through a small page of projects that is opened in a real content window. The
 * fixture registers the page, saves three projects and opens the list, so each of its tests starts
 * with Anbau, Brücke and Dach in this order. The tests then act through menus, window commands and
 * the selection, and read back the list, the details, the questions asked and the stored records.
 * The last two tests need no page and check how details are spread over columns.
 */
#include "business/masterdata/kostenstelle.h"
#include "content/batcheditor.h"
#include "content/detaillist.h"
#include "content/listpage.h"
#include "mainwindow/toypages.h"

using testing::ElementsAre;

namespace {

// A page as those that are worked on all day: with details, and with a command for several records.
class Projects : public ListPage<cKostenstelle> {
public:
    explicit Projects(const PageCall &call)
        : ListPage(call, {.columns = {{u"Name"_s, u"1*"_s, &cKostenstelle::name}}})
    {
        setDetails(LBDetail);
        // Needs at least one selected row, so it is missing from the menu while nothing is
        // selected. Its group 3 puts it behind the print command of group 2 although it is added
        // first; the change helper of the fixture relies on it being the last entry.
        commands.add({.caption = u"Mehrere Ändern..."_s,
                      .rows = ListCommand::Some,
                      .action = [this] { change(); },
                      .right = Right::Aendern,
                      .group = 3});
        // The action is empty because the tests look only at whether and where the entry appears
        // in the menu.
        commands.add({cmd_print, u"Drucken..."_s, ListCommand::Listed, [] {}, Right::Drucken, {}, 2});
    }
    DetailList LBDetail;

private:
    void showDetails() override
    {
        // Without a selection both values are empty, and details with empty values take no row, so
        // the list then has no rows at all.
        const cKostenstelle *project = selected();
        LBDetail.show({{u"Name:"_s, project ? project->name : QString()},
                       {u"Bemerkung:"_s, project ? project->bemerkung : QString()}});
    }

    // An empty optional means that the box was not ticked and the field of the record stays as it
    // is. A ticked box with an empty text is something else: it clears the field.
    struct Change {
        std::optional<QString> beschreibung, bemerkung;
    };
    class Editor : public BatchEditor {
    public:
        explicit Editor(Change &change) : BatchEditor(u"Editor"_s, u"Mehrere Projekte ändern"_s)
        {
            offer(CBBemerkung, EFBemerkung, change.bemerkung);
            offer(CBBeschreibung, EFBeschreibung, change.beschreibung, u"Text"_s);
            setFields(grid({{CBBeschreibung, EFBeschreibung}, {CBBemerkung, EFBemerkung}}));
        }
        bCheckBox CBBeschreibung{u"Beschreibung"_s}, CBBemerkung{u"Bemerkung"_s};
        bTextField EFBeschreibung, EFBemerkung;
    };
    void change()
    {
        // The editor writes into this object by reference, so it is declared first and outlives
        // the editor. The function below reads it for each selected project and returns whether
        // that project could be saved.
        Change change;
        Editor editor(change);
        changeSelected(editor, [&](cKostenstelle &project, ErrorList &errors) {
            project.beschreibung = change.beschreibung.value_or(project.beschreibung);
            project.bemerkung = change.bemerkung.value_or(project.bemerkung);
            return project.Save(errors);
        });
    }
    // The fixture needs the private Editor. Friendship does not pass to the classes that TEST_F
    // derives from the fixture, so the fixture offers the type to them under its own name.
    friend struct ListPages;
};

struct ListPages : MainWindow {
    using Editor = Projects::Editor;

    ListPages()
    {
        setKinds({{Content::Kostenstellen,
                   u"Projekte"_s,
                   {Noun::Das, u"Projekt"_s, u"Projekte"_s, Noun::Numerous},
                   u"Projekte"_s,
                   ContentArt::Vorgabe,
                   Access::Kostenstellen,
                   u"Vorgaben"_s,
                   u"tag"_s,
                   createPage<Projects>}});
        // The records have to be stored before the page is opened below, as the tests expect them
        // in its first load.
        for (const QString &name : {u"Anbau"_s, u"Brücke"_s, u"Dach"_s}) {
            cKostenstelle project(context);
            project.firma_id = 1;
            project.name = name;
            project.bemerkung = u"aus "_s + name;
            EXPECT_TRUE(project.Save(errors)) << said();
        }
        window.show();
        activate(window);
        EXPECT_TRUE(window.AddContent(Content::Kostenstellen));
        QApplication::processEvents();
    }

    // The cast to a reference throws when another page is the current one, so a test cannot go on
    // with the wrong page.
    Projects &page() { return dynamic_cast<Projects &>(*window.contentAktuell()); }
    QStringList menu()
    {
        QMenu menu;
        page().actionMenu(menu);
        return captions(menu.actions());
    }
    void change(const std::function<void(Editor &)> &act)
    {
        QMenu menu;
        page().actionMenu(menu);
        // Has to exist before the command is triggered, because the trigger opens the editor in
        // which act does its work. act has to close the editor itself, here with PBOK.
        const InModal<Editor> editor(act);
        menu.actions().last()->trigger();
    }
    QStringList notes()
    {
        QStringList notes;
        // Sorted by name, so the notes stand in the order Anbau, Brücke, Dach, whatever order the
        // list on the page has.
        for (const cKostenstelle &project : list<cKostenstelle>(context, errors, {.order = u"Name"_s}))
            notes += project.bemerkung;
        return notes;
    }

    wContentWindow window{context};
};

} // namespace

TEST_F(ListPages, DeleteSeveralOfNumerousRecords)
{
    const Projects &page = this->page();
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"-"_s, u"Aktualisieren"_s, u"Drucken..."_s));
    // Rows 0 and 2 are Anbau and Dach. The commands that need a selection now join the menu, and
    // deleting both leaves one of three records for the status text.
    this->page().LBBrowser.select({0, 2});
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"-"_s, u"Löschen..."_s, u"-"_s, u"Aktualisieren"_s,
                                    u"Drucken..."_s, u"-"_s, u"Mehrere Ändern..."_s));
    window.command(u"RecordDelete"_s)->trigger();
    EXPECT_EQ(questions.last().message, u"Möchten Sie die 2 ausgewählten Projekte endgültig löschen?"_s);
    EXPECT_EQ(page.GetStatusText(), u"1 Objekt"_s);
}

TEST_F(ListPages, DetailsFollowTheSelection)
{
    const DetailRows &rows = page().LBDetail.rows;
    ASSERT_TRUE(page().LBDetail.isVisible());
    EXPECT_EQ(rows.size(), 0);
    page().LBBrowser.setListIndex(1);
    EXPECT_EQ(rows.cell(0, 1).text, u"Brücke"_s);
    // Captions stand in the even columns and values in the odd ones, so the second detail begins
    // in column 2 of the same row.
    EXPECT_EQ(rows.cell(0, 2).text, u"Bemerkung:"_s);
    picture(window, u"details"_s);

    // The list grows with the window; the bar stays where the user left it, also for the next window.
    page().SP1.setPosition(300);
    window.command(u"ViewShowDetails"_s)->trigger();
    EXPECT_FALSE(page().LBDetail.isVisible());
    page().LBBrowser.setListIndex(2);
    // Hidden details are not brought up to date: the selection is on Dach, but the rows still hold
    // Brücke until the details are shown again.
    EXPECT_EQ(rows.cell(0, 1).text, u"Brücke"_s);
    window.command(u"ViewShowDetails"_s)->trigger();
    EXPECT_EQ(rows.cell(0, 1).text, u"Dach"_s);
    wContentWindow other(context);
    other.show();
    ASSERT_TRUE(other.AddContent(Content::Kostenstellen));
    EXPECT_EQ(dynamic_cast<Projects &>(*other.contentAktuell()).SP1.Position(), 300);
}

TEST_F(ListPages, ShowARecordThatTheSearchHides)
{
    page().CmdAction(cmd_searchText, u"dach"_s);
    EXPECT_EQ(page().LBBrowser.ListCount(), 1);
    const RowId bridge = byKey<cKostenstelle>(context, errors, u"Brücke"_s)->GetRowID();
    // The search for "dach" has hidden Brücke. To show it the page has to give up the search, so
    // the search text is empty afterwards.
    EXPECT_TRUE(window.SendCmd(Content::Kostenstellen, cmd_showRecord, bridge));
    EXPECT_EQ(page().LBBrowser.GetRowID(), bridge);
    EXPECT_TRUE(page().allgSuchText.isEmpty());
}

TEST_F(ListPages, ChangeWhatIsTickedInAllSelectedRecords)
{
    page().LBBrowser.select({0, 1});
    change([](Editor &editor) {
        EXPECT_FALSE(editor.EFBemerkung.isEnabled());
        // Text in a field whose box is not ticked must be ignored; the question therefore names
        // only Bemerkung.
        editor.EFBeschreibung.setText(u"bleibt weg"_s);
        editor.CBBemerkung.setChecked(true);
        editor.EFBemerkung.setText(u"fertig"_s);
        picture(editor, u"mehrere"_s);
        editor.PBOK.click();
    });
    EXPECT_EQ(questions.last().explanation, u"(Bemerkung)"_s);
    EXPECT_THAT(notes(), ElementsAre(u"fertig"_s, u"fertig"_s, u"aus Dach"_s));
    EXPECT_EQ(page().LBBrowser.SelCount(), 2);

    // The question of the first change is still in the list and would hide whether the empty
    // change asks one. It must not, since no box is ticked.
    questions.clear();
    change([](Editor &editor) { editor.PBOK.click(); });
    EXPECT_TRUE(questions.isEmpty());
    answer = Answer::Cancel;
    change([](Editor &editor) {
        // Ticked with an empty field, this would clear both notes; the cancelled question has to
        // prevent that.
        editor.CBBemerkung.setChecked(true);
        editor.PBOK.click();
    });
    EXPECT_THAT(notes(), ElementsAre(u"fertig"_s, u"fertig"_s, u"aus Dach"_s));
}

// Down one column and on in the next; the last one has what is left.
TEST(DetailRows, StandInThreeColumns)
{
    // Pairs of the number of details and the rows expected. Ten details make four rows and fill
    // the columns with 4, 4 and 2. Six make three rows, not two, so the third column stays empty.
    const std::pair<int, int> rowsOf[] = {{0, 0}, {1, 1}, {3, 1},  {4, 2}, {5, 2},
                                          {6, 3}, {8, 3}, {10, 4}, {16, 6}};
    for (const auto &[count, expected] : rowsOf) {
        DetailRows rows;
        for (int i = 0; i < count; ++i)
            rows.details.push_back({QString::number(i), u"x"_s});
        EXPECT_EQ(rows.size(), expected) << count;
        QStringList shown;
        // Steps over the value columns and collects the captions, which are the numbers 0 to count
        // - 1. For no details the index below is -1, for which value() returns an empty string.
        for (int column = 0; column < 6; column += 2)
            for (int row = 0; row < rows.size(); ++row)
                if (const Cell cell = rows.cell(row, column); !cell.text.isEmpty())
                    shown += cell.text;
        EXPECT_EQ(shown.size(), count);
        EXPECT_EQ(shown.value(count - 1), count ? QString::number(count - 1) : QString());
    }
}

TEST(DetailList, HasFewerColumnsWhereThereIsLittleRoom)
{
    DetailList list;
    list.show({{u"Schild:"_s, u"ZH 1"_s}, {u"Beginn:"_s, u"01.01.2027 08:00 Uhr"_s}, {u"Ort:"_s, u"Bern"_s}});
    const int letter = list.fontMetrics().averageCharWidth();
    // Widths are counted in average letters, so the limits do not depend on the font. Three
    // details take one row in three pairs of columns, two rows in two and three rows in one. The
    // first width comes again at the end to see the columns return.
    for (const auto &[width, pairs, rows] : {std::tuple(140, 3, 1), {95, 2, 2}, {40, 1, 3}, {140, 3, 1}}) {
        list.resize(width * letter, 100);
        // The show of DetailList, which takes the details, hides the one of QWidget, so that one
        // has to be named in full.
        list.QWidget::show();
        EXPECT_EQ(list.LBDetail.model()->columnCount(), 2 * pairs);
        EXPECT_EQ(list.LBDetail.ListCount(), rows);
    }
}
