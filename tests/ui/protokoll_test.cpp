#include "core/errors.h"
#include "ui/protokoll.h"

#include "support/drive.h"

#include <QClipboard>

TEST(MessageWindow, ShowsTheLatestListAndCopiesIt)
{
    ShowStringLog(u"Import"_s);
    QPointer<wProtokoll> import = findWindow<wProtokoll>();
    ShowMsgDetails({cErrorLog(u"Zu alt"_s)});
    ShowMsgDetails({cErrorLog(u"Fahrt 1\rohne Ziel"_s), cErrorLog(u"Fahrt 2"_s)});
    ASSERT_TRUE(import);
    EXPECT_EQ(import->TADetailView.text(), u"Import"_s);
    press(*import, Qt::Key_Escape);
    auto *window = findWindow<wProtokoll>();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->TADetailView.text(), u"Fahrt 1\nohne Ziel\nFahrt 2"_s);
    window->TADetailView.setFocus();
    type(*window, u"2 "_s);
    window->PBClipBoard.click();
    EXPECT_EQ(QGuiApplication::clipboard()->text(), u"2 Fahrt 1\nohne Ziel\nFahrt 2"_s);

    ShowStringLog(u"Größe: 12"_s);
    EXPECT_EQ(window->TADetailView.text(), u"2 Fahrt 1\nohne Ziel\nFahrt 2"_s);
    press(*findWindow<wProtokoll>(), Qt::Key_W, Qt::ControlModifier);
    findWindow<wProtokoll>()->PushButton1.click();
    EXPECT_FALSE(findWindow<wProtokoll>());
}
