// Pages of the main window as their user sees them, without a display.
#pragma once

#include "app/kinds.h"
#include "business/users/currentuser.h"
#include "mainwindow/contentwindow.h"
#include "ui/style.h"

#include <QApplication>
#include <benchmark/benchmark.h>

// Page has to be the class that the window shows for content: the cast in page() is to a reference
// and throws std::bad_cast for any other.
template <class Page, Content content>
struct PageWindow {
    wContentWindow window;

    explicit PageWindow(const iQueryContext &context) : window(context)
    {
        window.resize(1280, 800);
        window.show();
        // Lets the events of showing be handled here, before a benchmark starts its clock.
        QApplication::processEvents();
    }
    Page &page()
    {
        window.AddContent(content);
        return dynamic_cast<Page &>(*window.contentAktuell());
    }
    void paint() { benchmark::DoNotOptimize(window.grab()); }
    void show(const Period &period)
    {
        // The filter is set before the update, which loads by it.
        page().filter.SetPeriod(period);
        page().CmdAction(cmd_update);
        paint();
    }
};

inline int runWithWindows(int argc, char **argv)
{
    // Has to come before the QApplication, which chooses its platform when it is constructed.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    useStyle(application, false);
    registerKinds();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
