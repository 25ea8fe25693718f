#include "core/errors.h"
#include "ui/protokoll.h"

#include "support/drive.h"

#include <QClipboard>

TEST(MessageWindow, ShowsTheLatestListAndCopiesIt)
{
    ShowMsgDetails({cErrorLog(u"Zu alt"_s)});
    ShowMsgDetails({cErrorLog(u"Fahrt 1\rohne Ziel"_s), cErrorLog(u"Fahrt 2"_s)});
    auto *window = findWindow<wProtokoll>();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->TADetailView.text(), u"Fahrt 1\nohne Ziel\nFahrt 2"_s);
    window->PBClipBoard.click();
    EXPECT_EQ(QGuiApplication::clipboard()->text(), window->TADetailView.text());

    ShowStringLog(u"Größe: 12"_s);
    EXPECT_EQ(window->TADetailView.text(), u"Fahrt 1\nohne Ziel\nFahrt 2"_s);
    while (auto *open = findWindow<wProtokoll>())
        open->PushButton1.click();
}
