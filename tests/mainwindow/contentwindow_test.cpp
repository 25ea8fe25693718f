#include "business/users/filterset.h"
#include "content/defaultcontentpanel.h"
#include "mainwindow/contentobserver.h"
#include "mainwindow/toypages.h"

#include <QScopeGuard>

using testing::ElementsAre;

namespace {

struct Shown : MainWindow {
    Shown() { show(window); }

    static void show(wContentWindow &window)
    {
        window.resize(1280, 800);
        window.show();
        activate(window);
    }
    ToyList &page() { return dynamic_cast<ToyList &>(*window.contentAktuell()); }
    bool enabled(const QString &command) { return window.command(command)->isEnabled(); }

    wContentWindow window{context};
};

} // namespace

TEST_F(Shown, BeginsWithTheEmptyPage)
{
    EXPECT_EQ(window.windowTitle(), u"Muster Treuhand AG"_s);
    EXPECT_EQ(window.contentAktuell()->bereichIdent(), Content::KeineAuswahl);
    for (const QString &command : {u"ViewBack"_s, u"ViewNext"_s, u"RecordNew"_s, u"FilePrint"_s})
        EXPECT_FALSE(enabled(command)) << command.toStdString();
    picture(window, u"empty"_s);
}

TEST_F(Shown, AFirmCanBeRenamed)
{
    cFirma firma(context);
    ASSERT_TRUE(firma.Load(1, errors));
    firma.name = u"Muster & Partner AG"_s;
    ASSERT_TRUE(firma.Save(errors)) << said();
    changedEverything(1);
    EXPECT_EQ(window.windowTitle(), firma.name);
    EXPECT_EQ(dynamic_cast<wDefaultContentPanel &>(*window.contentAktuell()).LFirma.text(), firma.name);
}

TEST_F(Shown, ReturnOpensAPageFromTheStart)
{
    auto *place = window.contentAktuell()->findChild<QToolButton *>();
    ASSERT_TRUE(place);
    place->setFocus();
    press(window, Qt::Key_Return);
    EXPECT_FALSE(dynamic_cast<wDefaultContentPanel *>(window.contentAktuell()));
}

TEST_F(Shown, CommandsFollowThePageAndItsSelection)
{
    window.AddContent(Content::Fahrer);
    EXPECT_TRUE(enabled(u"RecordNew"_s));
    EXPECT_FALSE(enabled(u"RecordEdit"_s));
    page().LBBrowser.setListIndex(3);
    EXPECT_TRUE(enabled(u"RecordEdit"_s));
    picture(window, u"list"_s);

    page().done.clear();
    window.command(u"RecordEdit"_s)->trigger();
    press(window, Qt::Key_N, Qt::ControlModifier);
    EXPECT_THAT(page().done, ElementsAre(u"command 8"_s, u"command 4"_s));
}

TEST_F(Shown, IconsAreColouredForThoseWhoLikeIt)
{
    const auto hue = [](const wContentWindow &window) {
        return window.command(u"RecordNew"_s)->icon().pixmap(16).toImage().pixelColor(8, 8).hsvHue();
    };
    EXPECT_NE(hue(window), BarColour::green.hsvHue());
    pListUser()->SetBoolean(u"ViewToolbarIcons"_s, true);
    wContentWindow coloured(context);
    EXPECT_EQ(hue(coloured), BarColour::green.hsvHue());
    show(coloured);
    coloured.AddContent(Content::Fahrten);
    picture(coloured, u"coloured"_s);
}

// A page that comes back is the same; it catches up with what was saved meanwhile, once.
TEST_F(Shown, HiddenPagesCatchUpWhenTheyAreShown)
{
    window.AddContent(Content::Fahrer);
    ToyList &fahrer = page();
    changed(1, Content::Fahrer, 7);
    window.AddContent(Content::Konten);
    window.AddContent(Content::Fahrzeuge);
    fahrer.done.clear();

    changed(1, Content::Fahrer, 7);
    changed(1, Content::Fahrer, 8);
    changed(2, Content::Fahrer, 9); // of another firm
    EXPECT_THAT(fahrer.done, ElementsAre());
    window.AddContent(Content::Fahrer);
    EXPECT_EQ(&page(), &fahrer);
    EXPECT_THAT(fahrer.done, ElementsAre(u"row 7"_s, u"row 8"_s));

    window.AddContent(Content::Fahrzeuge);
    fahrer.done.clear();
    changed(1, Content::Fahrer, 7);
    changed(1, Content::Fahrer);
    changed(1, Content::Fahrer, 8);
    window.AddContent(Content::Fahrer);
    EXPECT_THAT(fahrer.done, ElementsAre(u"all"_s));
}

TEST_F(Shown, ALeftPageTakesItsReloadWithIt)
{
    window.AddContent(Content::Fahrzeuge);
    window.AddContent(Content::Fahrer);
    page().FireRefresh(false);
    window.AddContent(Content::Fahrzeuge);
    page().done.clear();
    const QDeadlineTimer until(300);
    while (!until.hasExpired())
        QApplication::processEvents(QEventLoop::AllEvents, 20);
    EXPECT_THAT(page().done, ElementsAre());
}

TEST_F(Shown, HistoryGoesBackAndForth)
{
    const auto go = [this](const QList<Content> &pages) {
        for (const Content page : pages)
            window.AddContent(page);
    };
    using enum Content;
    go({Fahrer, Fahrzeuge, Fahrten});
    window.command(u"ViewBack"_s)->trigger();
    EXPECT_EQ(window.contentAktuell()->bereichIdent(), Fahrzeuge);
    EXPECT_EQ(window.command(u"ViewBack"_s)->toolTip(), u"Fahrer(in) / Reisende(r)"_s);
    EXPECT_THAT(window.GetHistorieList(true), ElementsAre(Fahrzeuge, Fahrten));
    EXPECT_THAT(window.GetHistorieList(false), ElementsAre(Fahrzeuge, Fahrer));

    go({KfzKosten}); // between the two
    EXPECT_THAT(window.GetHistorieList(true), ElementsAre(KfzKosten, Fahrten));
    go({Fahrten, Fahrzeuge});
    EXPECT_THAT(window.GetHistorieList(false), ElementsAre(Fahrzeuge, Fahrten, KfzKosten, Fahrzeuge, Fahrer));
    EXPECT_FALSE(enabled(u"ViewNext"_s));

    go({KeineAuswahl});
    window.command(u"ViewBack"_s)->trigger();
    EXPECT_EQ(window.contentAktuell()->bereichIdent(), Fahrzeuge);
}

TEST_F(Shown, PeriodGoesAlong)
{
    window.AddContent(Content::Fahrer);
    EXPECT_FALSE(page().isUpdateListTodo());
    page().GetFilter()->SetValue4Tag(u"p1Period"_s, 3);
    EXPECT_TRUE(page().isUpdateListTodo());
    window.AddContent(Content::Fahrzeuge);
    EXPECT_EQ(page().GetFilter()->GetValue4Tag(u"p1Period"_s).toInt(), 3);
}

TEST_F(Shown, ResettingTheFilterLoadsTheList)
{
    window.AddContent(Content::Fahrer);
    page().CmdAction(cmd_searchText, u"Huber"_s);
    EXPECT_EQ(page().LBBrowser.ListCount(), 5);
    window.command(u"ViewShowAll"_s)->trigger();
    EXPECT_EQ(page().LBBrowser.ListCount(), 40);
    EXPECT_EQ(window.ContentHeadPane.SCAllgSuche.text(), QString());
}

TEST_F(Shown, StoredFiltersComeFromTheirMenu)
{
    window.AddContent(Content::Fahrer);
    QMenu *menu = window.command(u"ViewFilterSets"_s)->menu();
    EXPECT_FALSE(enabled(u"ViewFilterSets"_s));

    cFilterSet march(context);
    march.firma_id = 1;
    march.user_id = context.GetUserID();
    march.contentKlasse = int(Content::Fahrer);
    march.bezeichnung = u"März"_s;
    march.propertyList.SetInteger(u"p1Period"_s, 3);
    ASSERT_TRUE(march.Save(errors)) << said();
    page().FireInfo();
    EXPECT_TRUE(enabled(u"ViewFilterSets"_s));
    Q_EMIT menu->aboutToShow();
    page().done.clear();
    menu->actions()[0]->trigger();
    EXPECT_EQ(page().GetFilter()->GetPeriod().period, 3);
    EXPECT_THAT(page().done, ElementsAre(u"command 5"_s));
    menu->actions().last()->trigger(); // back to the beginning
    EXPECT_EQ(page().GetFilter()->IsResetStatus(), 0);
}

TEST_F(Shown, OthersFollowTheWindow)
{
    struct Palette : ContentObserver {
        void pageShown(wContentWindow &window) override { seen += window.contentAktuell()->name(); }
        void pageInforms(cContentViewContainer &, InfoTyp typ, const Dictionary &values) override
        {
            if (typ == InfoTyp::Summen)
                seen += values.text(u"Kilometer"_s);
        }
        void filterWanted(wContentWindow &) override { seen += u"filter"_s; }
        void windowMoved(wContentWindow &) override { seen += u"moved"_s; }
        void windowClosed(wContentWindow &) override { seen += u"closed"_s; }
        QStringList seen;
    } palette;
    window.AddContent(Content::Fahrzeuge);
    page().FireInfo(InfoTyp::Summen, {{u"Kilometer"_s, 12}});
    window.command(u"ViewFilter"_s)->trigger();
    window.resize(900, 700);
    window.close();
    palette.seen.removeAll(QString());
    palette.seen.removeDuplicates();
    EXPECT_THAT(palette.seen, ElementsAre(u"Fahrzeuge"_s, u"12"_s, u"filter"_s, u"moved"_s, u"closed"_s));
}

TEST_F(Shown, ActivationAfterTheQuestionDoesNotReviveAClosedWindow)
{
    window.close();
    QEvent late(QEvent::WindowActivate);
    QApplication::sendEvent(&window, &late);
    EXPECT_FALSE(wContentWindow::all().contains(&window));
}

TEST_F(Shown, WithoutTheRightThePageStays)
{
    window.AddContent(Content::Fahrer);
    logIn(storedUser(u"gast"_s, cBenutzerZugriff::KeinZugriff));
    EXPECT_FALSE(window.AddContent(Content::Fahrzeuge));
    EXPECT_FALSE(Answers::shown.isEmpty());
    EXPECT_EQ(window.contentAktuell()->bereichIdent(), Content::Fahrer);
}

// The other program would pay the trips of a Swiss firm by other rules.
TEST_F(Shown, WhatBelongsToForeignTripsStaysClosed)
{
    setEdition(Edition::Zephon);
    const auto back = qScopeGuard([] { setEdition(Edition::Tollwick); });
    window.AddContent(Content::Fahrer);
    EXPECT_FALSE(window.AddContent(Content::KfzKosten));
    ASSERT_EQ(questions.size(), 1);
    EXPECT_TRUE(questions.last().message.contains(u"'Tollwick Reisekosten'"));
    EXPECT_EQ(window.contentAktuell()->bereichIdent(), Content::Fahrer);

    wContentWindow remembered(context, cPropertyList(), Content::KfzKosten);
    show(remembered);
    EXPECT_EQ(remembered.contentAktuell()->bereichIdent(), Content::KeineAuswahl);
    EXPECT_EQ(questions.size(), 1);
}

TEST_F(Shown, AnEditorCanCoverThePage)
{
    window.AddContent(Content::Fahrer);
    ToyList &list = page();
    list.setEditContent(cContentViewContainer::create({*findPage(Content::Fahrzeuge), context}));
    auto &editor = dynamic_cast<ToyList &>(*window.front());
    EXPECT_EQ(window.ContentHeadPane.CVSHeadText.toolTip(), u"Fahrzeuge"_s);
    EXPECT_EQ(editor.size(), list.size());

    list.done.clear();
    list.CloseEditView();
    window.command(u"RecordNew"_s)->trigger(); // still goes to the editor
    changed(1, Content::Fahrzeuge);
    EXPECT_THAT(editor.done, ElementsAre(u"command 4"_s, u"all"_s));
    EXPECT_THAT(list.done, ElementsAre());
    QApplication::processEvents();
    EXPECT_THAT(list.done, ElementsAre(u"edit view"_s));
    EXPECT_EQ(window.front(), &list);
    EXPECT_EQ(window.ContentHeadPane.CVSHeadText.toolTip(), u"Fahrer(in) / Reisende(r)"_s);
}
