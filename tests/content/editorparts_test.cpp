#include "content/adressen.h"
#include "content/detailviews.h"
#include "content/zwischenziele.h"
#include "support/drive.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct EditorParts : testing::Test {
    struct Pane : cContainerControl {
        Pane()
        {
            SetPropertys(u"editorparts_test"_s);
            pList->ClearAll();
            felder.use(pList);
            felder.add({FLNotiz, u"EFNotiz"_s, Caption::Keeps | Caption::Switches}, EFNotiz);
            felder.restore();
            setLayout(column({Strecke, row({FLNotiz, EFNotiz}), Stops}));
        }
        FieldMenus felder{*this};
        cStreckenControl Strecke{&felder};
        bLabel FLNotiz{u"Notiz:"_s};
        bTextField EFNotiz;
        cZwischenzielListe Stops;
    } pane;

    QStringList menuOf(bLabel &label)
    {
        menu.clear();
        label.NewMenu(menu);
        return captions(menu.actions());
    }
    void choose(bLabel &label, const QString &caption)
    {
        menuOf(label);
        chooseItem(menu, caption);
    }
    QMenu menu;
};

TEST_F(EditorParts, OffersToKeepAndToEnableFields)
{
    int changes = 0;
    pane.felder.NewChange = [&] { ++changes; };
    EXPECT_THAT(menuOf(pane.FLNotiz), ElementsAre(u"Feld erhalten"_s, u"Feld aktivieren"_s));
    EXPECT_FALSE(pane.EFNotiz.isEnabled());
    choose(pane.FLNotiz, u"Feld erhalten"_s);
    choose(pane.FLNotiz, u"Feld aktivieren"_s);
    EXPECT_TRUE(pane.EFNotiz.isEnabled());
    EXPECT_THAT(menuOf(pane.FLNotiz), ElementsAre(u"Feld nicht erhalten"_s, u"Feld deaktivieren"_s));
    EXPECT_TRUE(pane.felder.isSet(u"EFNotiz_Enabled"_s));
    EXPECT_TRUE(pane.FLNotiz.font().underline());
    EXPECT_EQ(changes, 2);
}

TEST_F(EditorParts, KeepsTheFieldsOfAnAddressOneByOneOrAllAtOnce)
{
    bLabel &start = pane.Strecke.FLStart;
    choose(start, u"Start-Plz erhalten"_s);
    choose(start, u"Start-Ort erhalten"_s);
    EXPECT_TRUE(pane.Strecke.FLStartOrt.font().underline());
    EXPECT_FALSE(pane.Strecke.FLStartStrasse.font().underline());
    EXPECT_EQ(menuOf(start).last(), u"Alle erhalten"_s);
    choose(start, u"Start-Straße erhalten"_s);
    EXPECT_EQ(menuOf(start).last(), u"Alle nicht erhalten"_s);
    choose(start, u"Start-Ort nicht erhalten"_s);
    EXPECT_EQ(menuOf(start).last(), u"Alle erhalten"_s);
    EXPECT_TRUE(pane.felder.isSet(u"CBXStartPlz_Keep"_s));
    choose(start, u"Alle erhalten"_s);
    EXPECT_TRUE(pane.felder.isSet(u"CBXStartOrt_Keep"_s));
}

TEST_F(EditorParts, SwapsStartAndDestinationExceptWhatIsKept)
{
    cStreckenControl &way = pane.Strecke;
    way.setAdressen({u"8000"_s, u"Zürich"_s, u"Seeweg 1"_s}, {u"3000"_s, u"Bern"_s, {}});
    choose(way.FLStart, u"Start-Ort erhalten"_s);
    way.StartZielTausch();
    const cAdresse start{u"3000"_s, u"Zürich"_s, {}}, ziel{u"8000"_s, u"Bern"_s, u"Seeweg 1"_s};
    EXPECT_EQ(way.start(), start);
    EXPECT_EQ(way.ziel(), ziel);
}

TEST_F(EditorParts, TakesStopsByKeyboardAlone)
{
    pane.Stops.known = [](int column) {
        return column == 1 ? QStringList{u"Olten"_s, u"Thun"_s} : QStringList{};
    };
    pane.Stops.placeOf = [](const QString &plz) { return plz == u"3600" ? u"Thun"_s : QString(); };
    pane.resize(700, 400);
    pane.show();
    pane.Stops.LBRows.setFocus();
    press(pane, Qt::Key_Plus, {}, u"+"_s);
    type(pane, u"3600"_s);
    press(pane, Qt::Key_Down);
    EXPECT_EQ(pane.Stops.rows[0].ort, u"Thun"_s);
    type(pane, u"4600"_s);
    press(pane, Qt::Key_Backslash, {}, u"\\"_s);
    press(pane, Qt::Key_Return);
    press(pane, Qt::Key_Plus, {}, u"+"_s);
    press(pane, Qt::Key_Return);
    const QList<cZwischenziel> expected{{u"3600"_s, u"Thun"_s, {}, {}}, {u"4600"_s, {}, {}, {}}};
    EXPECT_EQ(pane.Stops.stops(), expected) << "without the empty row";
    picture(pane, u"editorparts"_s);
}

TEST_F(EditorParts, TakesWhatIsCompletedWhileItIsTyped)
{
    pane.Stops.known = [](int column) {
        return column == 1 ? QStringList{u"Olten"_s, u"Thun"_s} : QStringList{};
    };
    pane.show();
    for (const QString &place : {u"Ol"_s, u"th"_s}) {
        click(pane.Stops.CVBAdd); // also while another cell is edited
        press(pane, Qt::Key_Tab);
        type(pane, place);
        press(pane, Qt::Key_Tab);
    }
    EXPECT_EQ(pane.Stops.rows[0].ort, u"Olten"_s);
    EXPECT_EQ(pane.Stops.rows[1].ort, u"Thun"_s);
}

TEST(DetailViewsTest, FillOnlyWhatIsSeenAndRememberTheChoice)
{
    QStringList filled;
    bLabel one, two;
    const auto open = [&](DetailViews &views) {
        views.add({u"0"_s, u"Details"_s, one, [&] { filled << u"Details"_s; }});
        views.add({u"1"_s, u"Belege"_s, two, [&] { filled << u"Belege"_s; }});
        views.restore();
    };
    {
        DetailViews views(u"detailviews_test"_s);
        open(views);
        views.show(u"Reise-Nr.: 7"_s, true);
        filled.clear();
        views.PMArt.SelectItemViaRowTag(u"1"_s);
        views.show(u"Reise-Nr.: 8"_s, true);
        EXPECT_THAT(filled, ElementsAre(u"Belege"_s, u"Belege"_s));
    }
    DetailViews again(u"detailviews_test"_s);
    open(again);
    EXPECT_EQ(again.shown(), u"1"_s);
    const int width = again.minimumSizeHint().width();
    again.show(u"Besprechung "_s.repeated(50), true);
    EXPECT_EQ(again.minimumSizeHint().width(), width) << "the window would grow with it";
}

} // namespace
