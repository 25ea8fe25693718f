#include "app/opendatabasent.h"
#include "core/datetime.h"

#include "support/drive.h"

using mOpenDatabase::RecentItemType;
using mOpenDatabase::StartChoice;

struct StartDialog : testing::Test {
    StartDialog()
    {
        const QDateTime now = mDateTime::GetCurrentDateTime();
        mOpenDatabase::recentItemLocal = {
            {.name = u"Neu.sdb"_s, .id = u"/a/Neu.sdb"_s, .lastOpened = now.addDays(-1), .absPath = u"/a"_s},
            {.name = u"Alt.sdb"_s, .id = u"/a/Alt.sdb"_s, .lastOpened = now.addDays(-9), .absPath = u"/a"_s},
            {.name = u"Uralt.sdb"_s, .id = u"/a/Uralt.sdb"_s, .lastOpened = now.addDays(-99)},
        };
        mOpenDatabase::recentItemRemote = {
            {.type = RecentItemType::Remote,
             .name = u"Travel"_s,
             .lastOpened = now,
             .connectionInfo = u"Büro@buchhaltung:4430:anna:geheim:Travel"_s},
        };
    }
    ~StartDialog() override
    {
        mOpenDatabase::recentItemLocal.clear();
        mOpenDatabase::recentItemRemote.clear();
    }

    static StartChoice choose(std::function<void(wOpenDatabaseNT &)> act, bool autoReopen = false)
    {
        const InModal<wOpenDatabaseNT> dialog(std::move(act));
        return wOpenDatabaseNT(autoReopen).choose();
    }
};

TEST_F(StartDialog, EveryButtonIsAChoice)
{
    const std::pair<std::function<void(wOpenDatabaseNT &)>, StartChoice::Action> cases[] = {
        {[](auto &window) { window.BBOpenLocal.click(); }, StartChoice::OpenLocal},
        {[](auto &window) { window.BBCreateNew.click(); }, StartChoice::CreateNew},
        {[](auto &window) { window.BBOpenRemote.click(); }, StartChoice::OpenRemote},
        {[](auto &window) { window.PBOpen.click(); }, StartChoice::OpenRecent},
        {[](auto &window) { window.PBQuit.click(); }, StartChoice::Quit},
        {[](auto &window) { press(window, Qt::Key_Escape); }, StartChoice::Quit},
        {[](auto &window) { press(window, Qt::Key_Return); }, StartChoice::OpenRecent},
    };
    for (const auto &[act, action] : cases)
        EXPECT_EQ(choose(act).action, action);
}

TEST_F(StartDialog, NewestDatabaseIsOfferedFirst)
{
    const StartChoice newest = choose([](wOpenDatabaseNT &window) {
        EXPECT_EQ(window.SBCTop.SelectedSegmentCaption(), u"Server"_s);
        EXPECT_FALSE(window.items.cell(0, 0).toolTip.contains(u"geheim"));
        window.CBAutoReopen.setChecked(true);
        window.PBOpen.click();
    });
    EXPECT_EQ(newest.recentItem->name, u"Travel"_s);
    EXPECT_TRUE(newest.autoReopen);

    const StartChoice other = choose([](wOpenDatabaseNT &window) {
        window.SBCTop.SelectButton(0);
        window.LBRecentItems.setListIndex(1);
        window.PBOpen.click();
    });
    EXPECT_EQ(other.recentItem->name, u"Alt.sdb"_s);
    EXPECT_FALSE(other.autoReopen);
}

TEST_F(StartDialog, EntriesCanBeDeletedUntilNoneIsLeft)
{
    choose([](wOpenDatabaseNT &window) {
        window.SBCTop.SelectButton(0);
        window.LBRecentItems.setListIndex(1);
        press(window, Qt::Key_Delete);
        press(window, Qt::Key_Delete); // the next one, not the newest
        ASSERT_EQ(window.items.size(), 1);
        EXPECT_EQ(mOpenDatabase::recentItemLocal.first().name, u"Neu.sdb"_s);
        press(window, Qt::Key_Backspace);
        EXPECT_TRUE(mOpenDatabase::recentItemLocal.isEmpty());
        EXPECT_FALSE(window.PBOpen.isEnabled());
        press(window, Qt::Key_Return);
        EXPECT_TRUE(window.isVisible());
        window.PBQuit.click();
    });
}
