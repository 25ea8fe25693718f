#include "ui/qjloggerwin.h"

#include "core/log.h"
#include "ui/container.h"
#include "ui/controls.h"

#include "support/drive.h"

TEST(DiagnosticLog, DescribesWindowsPanesAndControls)
{
    cWindow window(u"Fahrt"_s);
    cContainerControl pane;
    bLabel LInfo{u"Hinweis"_s};
    bPushButton PBOK{u"OK"_s};
    pane.setObjectName(u"pane"_s);
    LInfo.setObjectName(u"LInfo"_s);
    PBOK.setObjectName(u"PBOK"_s);
    pane.setParent(&window);
    LInfo.setParent(&pane);
    PBOK.setParent(&pane);
    window.setGeometry(300, 200, 400, 250);
    pane.setGeometry(-5, 10, 300, 200);
    LInfo.setGeometry(20, 14, 90, 20);
    PBOK.setGeometry(20, 300, 80, 22);
    window.show();
    LInfo.hide();

    wQJLoggerWin::ToLog(u"klick"_s, PBOK);
    EXPECT_EQ(diagnosticLines().last(), u"klick Rect:PBOK:PBOK 20,300 80*22 visible:True"_s);
    wQJLoggerWin::ToLog(u"vorn"_s, window);
    EXPECT_EQ(diagnosticLines().last(), u"vorn Win:Fahrt:Fahrt 300,200 400*250 visible:True"_s);
    wQJLoggerWin::ToLog({}, pane);
    EXPECT_EQ(diagnosticLines().last(),
              u" cContainerControl -5,10 300*200\r (parent:cWindow 300,200 400*250)\r"
              "  Rect:LInfoHinweis:LInfo 20,14 90*20 visible:False\r"
              "  Rect:PBOK:PBOK 20,300 80*22 visible:True"_s);
    for (QWidget *member : std::initializer_list<QWidget *>{&LInfo, &PBOK, &pane})
        member->setParent(nullptr);
}

TEST(DiagnosticLog, IsSeenUntilItIsClosed)
{
    wQJLoggerWin::Kill(); // there is none
    diagnostic(u"app close"_s);
    QPointer<wQJLoggerWin> window = &openOnce<wQJLoggerWin>();
    EXPECT_TRUE(window->TALines.text().endsWith(u"app close"_s));
    wQJLoggerWin::Kill();
    EXPECT_EQ(findWindow<wQJLoggerWin>(), nullptr);
}
