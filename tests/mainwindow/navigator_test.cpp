#include "mainwindow/toypages.h"
#include "support/wait.h"

using testing::ElementsAre;

namespace {

struct Navigator : MainWindow {
    Navigator()
    {
        window.resize(1280, 800);
        window.show();
        activate(window);
    }

    QStringList rows()
    {
        QStringList names;
        for (int row = 0; row < tree.ListCount(); ++row)
            names += window.NavigatorPane.rows.at(row).itemText;
        return names;
    }
    void clickRow(const QString &name, Qt::KeyboardModifiers modifiers = {})
    {
        const int row = int(rows().indexOf(name));
        ASSERT_GE(row, 0) << name.toStdString();
        click(*tree.viewport(), QPoint(60, tree.rowViewportPosition(row) + 5), Qt::LeftButton, modifiers);
    }
    QString marked() { return tree.ListIndex() < 0 ? QString() : rows()[tree.ListIndex()]; }
    Content shown() { return window.contentAktuell()->bereichIdent(); }

    wContentWindow window{context};
    cTreeView &tree = window.NavigatorPane.lbNavigator;
};

} // namespace

TEST_F(Navigator, AClickShowsThePage)
{
    EXPECT_THAT(rows(), ElementsAre(u"Office"_s, u"Stammdaten"_s, u"Fahrer(in) / Reisende(r)"_s,
                                    u"Fahrzeuge"_s, u"Fahrtenbuch"_s));
    clickRow(u"Fahrzeuge"_s);
    EXPECT_EQ(shown(), Content::Fahrzeuge);
    EXPECT_EQ(marked(), u"Fahrzeuge"_s);

    // Another group opens, and closes the first as soon as its page is shown.
    clickRow(u"Fahrtenbuch"_s);
    EXPECT_EQ(shown(), Content::Fahrzeuge);
    clickRow(u"Fahrten"_s);
    EXPECT_THAT(rows(),
                ElementsAre(u"Office"_s, u"Stammdaten"_s, u"Fahrtenbuch"_s, u"Fahrten"_s, u"Wagen Kosten"_s));
    EXPECT_EQ(marked(), u"Fahrten"_s);

    window.command(u"ViewBack"_s)->trigger();
    EXPECT_EQ(marked(), u"Fahrzeuge"_s);
}

TEST_F(Navigator, ClosingTheGroupOfThePageGoesBackToAnotherOpenOne)
{
    pListUser()->SetBoolean(u"PLIST_SingleExpandNode"_s, false);
    window.AddContent(Content::Fahrer);
    window.AddContent(Content::Fahrten);
    clickRow(u"Fahrtenbuch"_s);
    EXPECT_EQ(shown(), Content::Fahrer);
    clickRow(u"Stammdaten"_s);
    EXPECT_EQ(shown(), Content::KeineAuswahl);
    EXPECT_THAT(rows(), ElementsAre(u"Office"_s, u"Stammdaten"_s, u"Fahrtenbuch"_s));
}

TEST_F(Navigator, KeysMoveTheMarkUntilReturn)
{
    window.AddContent(Content::Fahrer);
    tree.setFocus();
    press(window, Qt::Key_Down);
    EXPECT_EQ(marked(), u"Fahrzeuge"_s);
    EXPECT_EQ(shown(), Content::Fahrer);
    press(window, Qt::Key_Return);
    EXPECT_EQ(shown(), Content::Fahrzeuge);
    press(window, Qt::Key_Down);
    press(window, Qt::Key_Right);
    EXPECT_THAT(rows(), testing::Contains(u"Fahrten"_s));
    press(window, Qt::Key_Left);
    EXPECT_THAT(rows(), testing::Not(testing::Contains(u"Fahrten"_s)));
}

TEST_F(Navigator, ControlClickOpensASecondWindow)
{
    window.AddContent(Content::Fahrer);
    clickRow(u"Fahrzeuge"_s, Qt::ControlModifier);
    EXPECT_EQ(shown(), Content::Fahrer);
    ASSERT_EQ(wContentWindow::all().size(), 2);
    wContentWindow *other = wContentWindow::all().last() == &window ? wContentWindow::all().first()
                                                                    : wContentWindow::all().last();
    EXPECT_EQ(other->contentAktuell()->bereichIdent(), Content::Fahrzeuge);
    other->close();
    QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

TEST_F(Navigator, OfAFirmAbroadHasNotAllPages)
{
    EXPECT_EQ(pagesFor(context).size(), 5u);
    cFirma firma(context);
    ASSERT_TRUE(firma.Load(1, errors));
    firma.faLand = u"Frankreich"_s;
    firma.Save(errors);
    iCurrentFirm::ClearCache();
    EXPECT_EQ(pagesFor(context).size(), 4u);
}

TEST_F(Navigator, ShowsInformationBelowTheTree)
{
    window.AddContent(Content::Fahrer);
    const auto press = [this] {
        for (auto *button : window.NavigatorPane.findChildren<QPushButton *>())
            if (button->toolTip() == u"Allgemeine Informationen"_s)
                button->click();
        const auto *opening = window.NavigatorPane.findChild<QVariantAnimation *>();
        waitUntil([=] { return opening->state() == QVariantAnimation::Stopped; });
    };
    press();
    QStringList firms;
    for (QWidget *pane : window.NavigatorPane.findChildren<QWidget *>())
        if (const auto *info = dynamic_cast<cInfoSitzungControl *>(pane))
            firms += info->STFirma.text();
    EXPECT_THAT(firms, ElementsAre(u"Muster Treuhand AG"_s));

    const int height = tree.height();
    EXPECT_GT(height, 250);
    EXPECT_LT(height, 650);
    picture(window, u"info"_s);
    press();
    waitUntil([&] { return tree.height() > height; });
    press();
    waitUntil([&] { return tree.height() == height; }); // as high as before
}
