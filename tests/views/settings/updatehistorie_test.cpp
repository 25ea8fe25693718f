#include "views/settings/updatehistorie.h"

#include "business/firm/firma.h"
#include "persistence/preferences.h"
#include "support/page.h"

#include <QDesktopServices>

namespace {

struct WhatIsNew : PagesOf<> {
    WhatIsNew()
    {
        execute(u"INSERT INTO FIRMA (_rowid, Name, FALand, Waehrung) VALUES (1, 'A', 'Schweiz', 'CHF'), "
                "(2, 'B', 'Schweiz', 'CHF')"_s);
    }
    ~WhatIsNew() override
    {
        wContentWindow::SchliesseFirmaFenster(0);
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    static bool comesFirst(RowId firma)
    {
        return wContentWindow::OpenFirma(firma)->contentAktuell()->bereichIdent() == Content::NeuInVersion;
    }
};

} // namespace

TEST_F(WhatIsNew, ComesUpOnceForEachVersion)
{
    EXPECT_TRUE(comesFirst(1));
    wContentWindow::SchliesseFirmaFenster(1);
    EXPECT_FALSE(comesFirst(1));
    const QString key = u"Warning_Show_WhatsNew"_s;
    EXPECT_TRUE(pListUser()->GetString(key).startsWith(u"Tollwick Reisekosten 2017+Version "_s));
    pListUser()->SetString(key, u"Tollwick Reisekosten 2017+Version 0.9"_s);
    EXPECT_FALSE(comesFirst(2)); // beside another window
    wContentWindow::SchliesseFirmaFenster(0);
    EXPECT_TRUE(comesFirst(2));
}

TEST_F(WhatIsNew, IsAPageWithLinks)
{
    QTextBrowser browser; // as the user's own one
    QDesktopServices::setUrlHandler(u"https"_s, &browser, "setSource");
    auto &page = open<wUpdateHistorie>(Content::NeuInVersion);
    picture(*window, u"neu-in-dieser-version"_s);
    bHTMLViewer &viewer = page.HVUpdateHistorie;
    EXPECT_TRUE(viewer.toPlainText().contains(u"Version 1"_s));
    const QUrl link(u"https://www.tollwick.example"_s);
    viewer.setSource(link);
    viewer.setSource(QUrl(u"#stammdaten"_s));
    EXPECT_EQ(browser.source(), link);
    EXPECT_TRUE(viewer.toPlainText().contains(u"Version 1"_s));
    QDesktopServices::unsetUrlHandler(u"https"_s);
}
