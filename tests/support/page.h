// The main window with the program's pages and editors, used by somebody who may do everything; for tests
// without a display.
//
//     struct LogbookPage : PageOf<Logbook, wFahrtenVerwaltung, Content::Fahrten> { … };
#pragma once

#include "app/kinds.h"
#include "mainwindow/contentwindow.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "testdatabase.h"
#include "ui/style.h"

inline void useStyleOfTests()
{
    static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
    EXPECT_TRUE(styled);
}

template <class Firm = BusinessDatabase>
struct PagesOf : Firm, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};
    std::unique_ptr<wContentWindow> window;

    PagesOf()
    {
        useStyleOfTests();
        userPref().clear();
        registerKinds();
    }
    ~PagesOf() override
    {
        window.reset();
        userPref().clear();
    }

    template <class Page>
    Page &open(Content content)
    {
        window = std::make_unique<wContentWindow>(this->context);
        window->resize(1280, 800);
        window->show();
        activate(*window);
        EXPECT_TRUE(window->AddContent(content));
        return dynamic_cast<Page &>(*window->contentAktuell());
    }
    void command(const QString &name) { window->command(name)->trigger(); }

    // What opens in place of the program's own editors and pickers.
    static Kind &kind(Content content) { return const_cast<Kind &>(*findKind(content)); }
};

// A page of its own, with the records of all years.
template <class Firm, class Page, Content content>
struct PageOf : PagesOf<Firm> {
    Page &open()
    {
        PagesOf<Firm>::template open<Page>(content);
        page().filter.SetPeriod({.art = Period::ALLE_JAHRE});
        page().CmdAction(cmd_update);
        return page();
    }
    Page &page() { return dynamic_cast<Page &>(*this->window->contentAktuell()); }

    QStringList menu()
    {
        QMenu menu;
        page().actionMenu(menu);
        return captions(menu.actions());
    }
    void choose(const QString &caption)
    {
        QMenu menu;
        page().actionMenu(menu);
        chooseItem(menu, caption);
    }
};
