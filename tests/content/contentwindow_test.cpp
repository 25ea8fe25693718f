#include "content/contentwindow.h"
#include "content/editors.h"
#include "support/drive.h"
#include "support/users.h"
#include "testdatabase.h"

namespace {

class FirstPage : public cContentViewContainer {
public:
    using cContentViewContainer::cContentViewContainer;
    int loaded = 0;

protected:
    bool offers(ControlEigenschaft command) const override { return command == cmd_update; }
    bool SelectCommand(ControlEigenschaft, const QVariant &) override { return ++loaded; }
    void updateContent() override { ++loaded; }
};

struct MainWindow : BusinessDatabase {
    LoggedIn admin{storedUser(u"admin"_s)};

    MainWindow()
    {
        setPages({{Content::Fahrer,
                   u"Fahrer"_s,
                   u"wFahrer"_s,
                   ContentArt::Stammdaten,
                   Access::Fahrer,
                   u"Stammdaten"_s,
                   {},
                   createPage<FirstPage>},
                  {Content::Konten,
                   u"Konten"_s,
                   u"wKonten"_s,
                   ContentArt::Stammdaten,
                   Access::Konten,
                   u"Stammdaten"_s,
                   {},
                   createPage<FirstPage>}});
    }
};

} // namespace

TEST_F(MainWindow, HiddenPagesCatchUpWhenTheyAreShown)
{
    wContentWindow window(context);
    window.show();
    ASSERT_TRUE(window.AddContent(Content::Fahrer));
    auto *fahrer = dynamic_cast<FirstPage *>(window.contentAktuell());
    EXPECT_EQ(fahrer->loaded, 1);
    window.AddContent(Content::Konten);
    changed(1, Content::Fahrer);
    changed(1, Content::Fahrer);
    EXPECT_EQ(fahrer->loaded, 1);
    window.AddContent(Content::Fahrer);
    EXPECT_EQ(fahrer->loaded, 2);
}
