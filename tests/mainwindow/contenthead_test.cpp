#include "mainwindow/toypages.h"

namespace {

struct Head : MainWindow {
    Head()
    {
        window.show();
        activate(window);
        window.AddContent(Content::Fahrer);
    }
    ToyList &page() { return dynamic_cast<ToyList &>(*window.contentAktuell()); }
    cFSegZeitraumAT &period() { return dynamic_cast<cFSegZeitraumAT &>(*head.filterEditor()); }

    wContentWindow window{context};
    cContentHeadControl &head = window.ContentHeadPane;
};

} // namespace

TEST_F(Head, PeriodLoadsTheListAndGoesAlong)
{
    picture(window, u"head"_s);
    page().done.clear();
    period().PMGJahrPeriode.SelectItem(u"1. Quartal"_s);
    EXPECT_TRUE(page().done.isEmpty()); // until the user pauses
    waitUntil([this] { return page().done.contains(u"command 5"_s); });
    EXPECT_EQ(page().done.size(), 1);

    page().FireRefresh(false);
    window.command(u"ViewUpdate"_s)->trigger(); // who doesn't wait for it doesn't get it twice
    const QDeadlineTimer later(150);
    waitUntil([&] { return later.hasExpired(); });
    EXPECT_EQ(page().done.size(), 2);

    window.AddContent(Content::Fahrzeuge);
    EXPECT_EQ(period().PMGJahrPeriode.currentText(), u"1. Quartal"_s);
    window.SetFilterKopplung(false);
    period().PMGJahrPeriode.SelectItem(u"2. Quartal"_s);
    ToyList &vehicles = page();
    vehicles.done.clear();
    window.AddContent(Content::Fahrer);
    EXPECT_EQ(period().PMGJahrPeriode.currentText(), u"1. Quartal"_s);
    EXPECT_TRUE(vehicles.done.isEmpty());
    window.AddContent(Content::Fahrzeuge); // loads what changed before it was left
    EXPECT_TRUE(vehicles.done.contains(u"command 5"_s));

    pListUser()->SetBoolean(u"ViewContentFilter"_s, false);
    page().FireInfo();
    EXPECT_FALSE(head.filterEditor());
}

TEST_F(Head, IsCrossedFromLeftToRight)
{
    period().PMArt.SelectItem(u"Freie Eingabe"_s);
    QApplication::processEvents();
    period().EFBereichVon.setFocus();
    press(window, Qt::Key_Return);
    EXPECT_TRUE(period().EFBereichBis.hasFocus());
    press(window, Qt::Key_Return);
    EXPECT_TRUE(head.SCAllgSuche.hasFocus());
    press(window, Qt::Key_Tab);
    EXPECT_TRUE(page().LBBrowser.hasFocus());
}

TEST_F(Head, KeepsThePeriodReadableInANarrowWindow)
{
    QApplication::processEvents();
    const int wanted = period().sizeHint().width();
    window.resize(window.minimumSizeHint());
    QApplication::processEvents();
    EXPECT_GE(period().width(), wanted) << window.width();
    picture(window, u"narrow"_s);
}

TEST_F(Head, SearchIsForThePageInWhichItWasTyped)
{
    head.SCAllgSuche.setFocus();
    type(window, u"hub"_s);
    page().FireInfo();
    EXPECT_EQ(head.SCAllgSuche.text(), u"hub"_s);
    ToyList &people = page();
    EXPECT_EQ(people.LBBrowser.ListCount(), 40);
    window.command(u"ViewUpdate"_s)->trigger();
    EXPECT_EQ(people.LBBrowser.ListCount(), 5);
    type(window, u"x"_s);
    window.AddContent(Content::Fahrzeuge);
    EXPECT_EQ(people.allgSuchText, u"hubx"_s);
    EXPECT_EQ(page().allgSuchText, QString());
    EXPECT_EQ(head.SCAllgSuche.text(), QString());
}
