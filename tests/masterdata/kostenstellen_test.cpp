#include "masterdata.h"

#include <QMenu>

using testing::ElementsAre;

namespace {

struct Kostenstellen : Masterdata {
    Kostenstellen()
    {
        for (const QString &name : {u"Vertrieb"_s, u"Einkauf"_s, u"Montage"_s})
            add(name);
    }
    void add(const QString &name)
    {
        cKostenstelle kostenstelle(context);
        kostenstelle.firma_id = 1;
        kostenstelle.name = name;
        kostenstelle.beschreibung = u"Abteilung "_s + name;
        EXPECT_TRUE(kostenstelle.Save(errors)) << said();
    }
    ListPageBase &page = open(Content::Kostenstellen);
    bListBrowser &list = page.LBBrowser;

    QStringList menu()
    {
        QMenu menu;
        page.actionMenu(menu);
        QStringList captions;
        for (const QAction *action : menu.actions())
            captions += action->isSeparator() ? u"-"_s : action->text();
        return captions;
    }
};

} // namespace

TEST_F(Kostenstellen, AreListed)
{
    command(u"ViewUpdate"_s);
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Einkauf"_s, u"Montage"_s, u"Vertrieb"_s));
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"-"_s, u"Aktualisieren"_s));
    list.setListIndex(1);
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"-"_s, u"Bearbeiten..."_s, u"Duplizieren..."_s,
                                    u"Löschen..."_s, u"-"_s, u"Aktualisieren"_s));
    picture(*window, u"kostenstellen"_s);

    page.CmdAction(cmd_searchText, u"einkauf"_s);
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Einkauf"_s));
}

TEST_F(Kostenstellen, NewOneIsSelected)
{
    command(u"ViewUpdate"_s);
    {
        const InModal<wKostenstelleBearbeiten> editor([&](wKostenstelleBearbeiten &window) {
            EXPECT_EQ(window.windowTitle(), u"Neue Kostenstelle"_s);
            type(window, u"Lager"_s);
            press(window, Qt::Key_Tab);
            type(window, u"Zentrallager"_s);
            picture(window, u"kostenstelle"_s);
            window.PBOK.click();
        });
        command(u"RecordNew"_s);
    }
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Einkauf"_s, u"Lager"_s, u"Montage"_s, u"Vertrieb"_s));
    EXPECT_EQ(list.ListIndex(), 1);
    EXPECT_TRUE(list.hasFocus());
}
