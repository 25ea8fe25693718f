#include "mainwindow/filterpalette.h"

#include "mainwindow/filterverwaltung.h"
#include "mainwindow/toypages.h"

#include <QWindow>

namespace {

struct Palette : MainWindow {
    Palette() { openFirm(); }
    ~Palette() override { closeAll(); }

    static void openFirm()
    {
        wContentWindow *window = wContentWindow::OpenFirma(1);
        activate(*window);
        window->AddContent(Content::Fahrer);
    }
    static void closeAll()
    {
        wContentWindow::SchliesseFirmaFenster(0);
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    static wContentWindow &main() { return *wContentWindow::GetTop(); }
    static ToyList &page() { return dynamic_cast<ToyList &>(*main().contentAktuell()); }
    static cFilterBase &filter() { return *page().GetFilter(); }
    static wFilterPalette *palette() { return findWindow<wFilterPalette>(); }
    static cFilterPaletteControl &pane() { return palette()->filterPane; }
    static void toggle()
    {
        main().command(u"ViewFilter"_s)->trigger();
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    static QStringList shown()
    {
        QStringList captions;
        for (const auto &segment : pane().segments)
            captions += segment->LName.text();
        return captions;
    }
    template <class Editor>
    static Editor &editor(int place)
    {
        return dynamic_cast<Editor &>(*pane().segments.at(place)->editor);
    }

    static QStringList menuOf(const bBevelButton &button, const QString &chosen = {})
    {
        QMenu menu;
        button.NewMenu(menu);
        const QList<QAction *> items = menu.actions();
        for (QAction *item : items)
            if (item->text() == chosen)
                item->trigger();
        return captions(items);
    }
    static void addName() { menuOf(pane().BBAddFilterItem, u"Name"_s); }

    static void saveAs(const QString &name)
    {
        const InModal<wFilterverwaltung> dialog([&](wFilterverwaltung &window) {
            window.TFBezeichnung.setText(name);
            window.PBHinzu.click();
        });
        pane().BBSaveFilter.click();
    }

    const FilterPaletteSwitch filterPalette;
};

} // namespace

TEST_F(Palette, CriteriaAreAddedAndTakenAway)
{
    toggle();
    picture(*palette(), u"palette"_s);
    EXPECT_EQ(palette()->windowTitle(), u"Filter für Fahrer(in) / Reisende(r)"_s);
    EXPECT_EQ(shown(), (QStringList{u"Zeitraum:"_s, u"Exportstatus:"_s}));
    EXPECT_FALSE(pane().segments[0]->CBDeleteItem.isVisible());
    EXPECT_EQ(palette()->width(), palette()->sizeHint().width());
    const int before = palette()->height();

    addName();
    EXPECT_EQ(shown(), (QStringList{u"Zeitraum:"_s, u"Exportstatus:"_s, u"Name:"_s}));
    waitUntil([&] { return palette()->height() > before; });
    page().done.clear();
    type(*palette(), u"Meier"_s); // the new one has the focus
    EXPECT_TRUE(page().done.isEmpty());
    waitUntil([] { return page().done.contains(u"command 5"_s); });
    EXPECT_EQ(filter().text(u"name"_s), u"Meier"_s);
    EXPECT_EQ(page().done.size(), 1);

    pane().segments[2]->CBDeleteItem.click();
    EXPECT_EQ(filter().text(u"name"_s), QString());
    EXPECT_EQ(shown().size(), 2);
    EXPECT_EQ(menuOf(pane().BBAddFilterItem, u"Alle Filteroptionen hinzufügen"_s),
              (QStringList{u"Alle Filteroptionen hinzufügen"_s, u"-"_s, u"Name"_s, u"Auswahl"_s}));
    EXPECT_EQ(shown(), (QStringList{u"Zeitraum:"_s, u"Name:"_s, u"Auswahl:"_s, u"Exportstatus:"_s}));
    EXPECT_FALSE(pane().BBAddFilterItem.isEnabled());
    picture(*palette(), u"palette-all"_s);
}

TEST_F(Palette, TakesTheKeysOfTheMenus)
{
    const auto takes = [](const QString &command) {
        return palette()->actions().contains(main().command(command));
    };
    toggle();
    EXPECT_TRUE(takes(u"RecordNew"_s) && takes(u"ViewUpdate"_s) && takes(u"ViewFilter"_s));
    activate(*palette());
    main().command(u"ViewUpdate"_s)->trigger();
    EXPECT_TRUE(palette()->isActiveWindow());
    main().command(u"RecordNew"_s)->trigger();
    waitUntil([] { return main().isActiveWindow(); });

    activate(*main().CloneFenster(Content::Fahrer));
    EXPECT_TRUE(takes(u"RecordNew"_s)) << "of the window in front";
    EXPECT_EQ(palette()->actions().size(), main().actions().size());
}

TEST_F(Palette, IsHiddenAlsoWhereThereIsNothingToFilter)
{
    toggle();
    main().AddContent(Content::KeineAuswahl);
    EXPECT_TRUE(pane().LKeinFilter.isVisible());
    toggle();
    EXPECT_FALSE(palette());
}

TEST_F(Palette, IsCrossedFromTopToBottom)
{
    toggle();
    addName();
    pane().segments[2]->editor->FocusFirstControl();
    press(*palette(), Qt::Key_Tab);
    EXPECT_TRUE(pane().PBReset.hasFocus());
    press(*palette(), Qt::Key_Tab);
    EXPECT_TRUE(pane().PBAnwenden.hasFocus());
}

TEST_F(Palette, ReturnAppliesAndEscapeResets)
{
    pListUser()->SetBoolean(u"FilterLiveSearchEB"_s, false);
    toggle();
    addName();
    page().done.clear();
    type(*palette(), u"Meier"_s);
    const QDeadlineTimer later(500); // a pause in typing changes only the filter
    waitUntil([&] { return later.hasExpired(); });
    EXPECT_EQ(filter().text(u"name"_s), u"Meier"_s);
    EXPECT_TRUE(page().done.isEmpty());
    type(*palette(), u"s"_s);
    press(*palette(), Qt::Key_Return);
    waitUntil([] { return page().done.contains(u"command 5"_s); });
    EXPECT_EQ(filter().text(u"name"_s), u"Meiers"_s);

    type(*palette(), u"x"_s);
    press(*palette(), Qt::Key_Escape);
    ASSERT_TRUE(palette());
    EXPECT_EQ(editor<cFSegString>(2).BTTextEdit.text(), QString());
    EXPECT_TRUE(editor<cFSegString>(2).BTTextEdit.hasFocus());
    palette()->commit();
    EXPECT_EQ(filter().IsResetStatus(), 0);
}

TEST_F(Palette, WhatIsTypedIsForThePageThatWasShown)
{
    toggle();
    addName();
    type(*palette(), u"Meier"_s);
    ToyList &left = page();
    cFilterBase &people = filter();
    main().AddContent(Content::Fahrzeuge);
    EXPECT_EQ(people.text(u"name"_s), u"Meier"_s);
    EXPECT_EQ(filter().text(u"name"_s), QString());
    EXPECT_EQ(palette()->windowTitle(), u"Filter für Fahrzeuge"_s);
    EXPECT_EQ(shown().size(), 2);

    people.SetValue4Tag(u"name"_s, u"Huber"_s); // a field may tell it only now
    left.FireFilter();
    activate(*main().CloneFenster(Content::Fahrer));
    EXPECT_EQ(filter().text(u"name"_s), u"Huber"_s);
}

TEST_F(Palette, SetsAreStoredAndChosen)
{
    toggle();
    EXPECT_FALSE(pane().BBLoadFilter.isEnabled());
    addName();
    filter().SetValue4Tag(u"name"_s, u"Meier"_s);
    saveAs(u"Meier & Co"_s);
    const RowId stored = page().filterSet;
    EXPECT_GT(stored, 0);

    // Without storing it the filter stays as it is.
    filter().SetValue4Tag(u"name"_s, u"Huber"_s);
    {
        const InModal<wFilterverwaltung> dialog([](wFilterverwaltung &window) {
            EXPECT_EQ(window.TFBezeichnung.text(), u"Meier & Co"_s);
            EXPECT_TRUE(window.PBHinzu.isEnabled() && window.PBUpdate.isEnabled());
            EXPECT_FALSE(window.PBRename.isEnabled() || window.PBEntfernen.isEnabled());
            window.PBClose.click();
        });
        pane().BBSaveFilter.click();
    }
    EXPECT_EQ(filter().text(u"name"_s), u"Huber"_s);
    EXPECT_EQ(page().filterSet, stored);

    pane().PBReset.click();
    pane().segments[2]->CBDeleteItem.click();
    EXPECT_EQ(page().filterSet, 0);
    EXPECT_EQ(menuOf(pane().BBLoadFilter, u"Meier && Co"_s),
              (QStringList{u"Meier && Co"_s, u"-"_s, u"Filtersets verwalten..."_s}));
    EXPECT_EQ(shown().size(), 3);
    EXPECT_EQ(editor<cFSegString>(2).BTTextEdit.text(), u"Meier"_s);
    EXPECT_EQ(page().filterSet, stored);

    filter().SetValue4Tag(u"name"_s, u"Huber"_s);
    {
        const InModal<wFilterverwaltung> dialog([](wFilterverwaltung &window) { window.PBUpdate.click(); });
        pane().BBSaveFilter.click();
    }
    EXPECT_EQ(page().filterSet, stored);
    ErrorList errors;
    EXPECT_EQ(byId<cFilterSet>(context, errors, stored)->propertyList.GetString(u"name"_s), u"Huber"_s);
}

TEST_F(Palette, SetsAreNamedAndRemoved)
{
    toggle();
    saveAs(u"A"_s);
    saveAs(u"B"_s);
    saveAs(u"C"_s);
    answer = Answer::Ok;
    const InModal<wFilterverwaltung> dialog([&](wFilterverwaltung &window) {
        picture(window, u"filtersets"_s);
        EXPECT_FALSE(window.TFBezeichnung.isEnabled() || window.PBHinzu.isEnabled());
        window.LBBrowser.setListIndex(0);
        window.TFBezeichnung.setText(u"B"_s);
        window.PBRename.click();
        EXPECT_EQ(messages().last(), u"Das Filterset konnte nicht umbenannt werden!"_s);
        EXPECT_EQ(texts(window.LBBrowser, 0), (QStringList{u"A"_s, u"B"_s, u"C"_s}));
        window.TFBezeichnung.setText(u"D"_s);
        window.TFBezeichnung.setFocus();
        press(window, Qt::Key_Return);
        EXPECT_EQ(texts(window.LBBrowser, 0), (QStringList{u"D"_s, u"B"_s, u"C"_s}));
        window.LBBrowser.select({1, 2});
        window.PBEntfernen.click();
        EXPECT_EQ(texts(window.LBBrowser, 0), (QStringList{u"D"_s}));
        window.PBClose.click();
    });
    menuOf(pane().BBLoadFilter, u"Filtersets verwalten..."_s);
    EXPECT_EQ(page().filterSet, 0);
}

TEST_F(Palette, ComesBackAtTheNextStart)
{
    EXPECT_EQ(main().command(u"ViewFilter"_s)->text(), u"Filter einblenden"_s);
    toggle();
    EXPECT_EQ(main().command(u"ViewFilter"_s)->text(), u"Filter ausblenden"_s);
    addName();
    wContentWindow::PreferencesSave();
    closeAll();
    EXPECT_FALSE(palette());
    wContentWindow::PreferencesLoad();
    activate(main());
    waitUntil([] { return palette() != nullptr; });
    EXPECT_EQ(shown().size(), 3);

    toggle();
    EXPECT_FALSE(palette());
    closeAll();
    openFirm();
    EXPECT_FALSE(palette());
}

TEST_F(Palette, IsAsHighAsItsCriteriaUntilTheUserMakesItLower)
{
    const auto settled = [](int height) { waitUntil([&] { return palette()->height() == height; }); };
    const auto rest = [] {
        const QDeadlineTimer later(150);
        waitUntil([&] { return later.hasExpired(); });
    };
    toggle();
    rest();
    const int all = palette()->height();
    EXPECT_EQ(all, palette()->sizeHint().height());
    palette()->resize(palette()->width(), all - 40);
    rest();
    main().AddContent(Content::Fahrzeuge);
    settled(all);
    main().AddContent(Content::Fahrer);
    settled(all - 40);
    addName();
    rest();
    EXPECT_EQ(palette()->height(), all - 40);
    EXPECT_FALSE(pane().segments[2]->visibleRegion().isEmpty());
    palette()->resize(palette()->width(), all + 500);
    rest();
    EXPECT_GT(palette()->height(), all);
}

TEST_F(Palette, StaysWholeOnTheScreenWhereItMayNotDock)
{
    pListUser()->SetBoolean(u"FilterPaletteWinSnapEA"_s, false);
    toggle();
    palette()->move(5000, 100);
    main().move(20, 30);
    EXPECT_TRUE(palette()->screen()->availableGeometry().contains(palette()->geometry()));
    const QPoint corner = palette()->pos();
    main().move(20, 60);
    EXPECT_EQ(palette()->pos(), corner);
}

TEST_F(Palette, StaysOnTheScreenWhenItsCriteriaNeedMoreWidth)
{
    toggle();
    const QRect screen = palette()->screen()->availableGeometry();
    main().resize(screen.width(), 400);
    main().move(screen.topLeft());
    pane().setMinimumWidth(palette()->width() + 90);
    waitUntil([&] {
        return palette()->width() >= pane().minimumWidth() && screen.contains(palette()->geometry());
    });
    EXPECT_TRUE(screen.contains(palette()->geometry()));
}

// On some desktops an open list is the active window.
TEST_F(Palette, MayLoseACriterionWhoseListIsOpen)
{
    toggle();
    wContentWindow &first = main(), &second = *first.CloneFenster(Content::Fahrzeuge);
    const auto follows = [](wContentWindow &window, const QString &title) {
        activate(window);
        waitUntil([&] {
            return palette() && palette()->windowTitle() == title &&
                   palette()->windowHandle()->transientParent() == window.windowHandle();
        });
    };
    follows(second, u"Filter für Fahrzeuge"_s);
    follows(first, u"Filter für Fahrer(in) / Reisende(r)"_s);
    bPopupMenu &choice = editor<cFSegZeitraumAT>(0).PMArt;
    choice.showPopup();
    const QPointer list = choice.view()->window();
    choice.hidePopup();
    waitUntil([&] { return QApplication::activeWindow() == list; });
    follows(second, u"Filter für Fahrzeuge"_s);
    EXPECT_FALSE(list);
}

TEST_F(Palette, FollowsTheMainWindowInFront)
{
    toggle();
    const auto underHead = [](const wContentWindow &window) { // the screen is too narrow for both
        const QWidget &head = window.ContentHeadPane;
        return head.mapToGlobal(QPoint(0, head.height())).y();
    };
    const auto standsBeside = [&](wContentWindow &window, const QString &title) {
        activate(window);
        waitUntil([&] { return palette()->windowTitle() == title; });
        EXPECT_EQ(palette()->pos().y(), underHead(window));
        waitUntil([&] { return palette()->windowHandle()->transientParent() == window.windowHandle(); });
    };
    wContentWindow &first = main();
    first.setGeometry(10, 20, 400, 400);
    standsBeside(first, u"Filter für Fahrer(in) / Reisende(r)"_s);
    wContentWindow &second = *first.CloneFenster(Content::Fahrzeuge);
    second.setGeometry(50, 90, 400, 400);
    standsBeside(second, u"Filter für Fahrzeuge"_s);
    standsBeside(first, u"Filter für Fahrer(in) / Reisende(r)"_s);

    // Over the window it stays where it was dropped, and still goes along.
    const auto drop = [](int x, int y) {
        palette()->move(palette()->pos() + QPoint(x, y));
        const QPoint dropped = palette()->pos();
        const QDeadlineTimer later(150);
        waitUntil([&] { return later.hasExpired(); });
        return palette()->pos() == dropped;
    };
    EXPECT_TRUE(drop(-100, 10));
    first.move(10, 40);
    standsBeside(first, u"Filter für Fahrer(in) / Reisende(r)"_s);
    EXPECT_TRUE(drop(-100, 100));
    const QPoint away = palette()->pos();
    first.move(10, 60);
    EXPECT_EQ(palette()->pos(), away);
    EXPECT_FALSE(drop(95, -70)); // near its place it goes there
    EXPECT_EQ(palette()->pos().y(), underHead(first));
}
