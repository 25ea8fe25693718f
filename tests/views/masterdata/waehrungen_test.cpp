#include "masterdata.h"
#include "support/rateserver.h"

using testing::ElementsAre;

namespace {

struct Waehrungen : Masterdata {
    Waehrungen()
    {
        add(u"CHF"_s, u"Schweizer Franken"_s);
        add(u"USD"_s, u"US-Dollar"_s, 1.1);
        add(u"JPY"_s, u"Japanischer Yen"_s, 17000, 100);
    }
    RowId add(const QString &code, const QString &name, double rate = 1, int factor = 1)
    {
        cWaehrung currency(context);
        currency.firma_id = 1;
        currency.isoCode = code;
        currency.name = name;
        currency.zeichen = code;
        currency.kurs = rate;
        currency.faktor = factor;
        EXPECT_TRUE(currency.Save(errors)) << said();
        return currency.GetRowID();
    }
    void edit(const QString &code, const QString &command,
              const std::function<void(wWaehrungBearbeiten &)> &act)
    {
        ListPageBase &page =
            window ? dynamic_cast<ListPageBase &>(*window->contentAktuell()) : open(Content::Waehrungen);
        page.LBBrowser.setListIndex(int(texts(page.LBBrowser, 1).indexOf(code)));
        const InModal<wWaehrungBearbeiten> editor(act);
        this->command(command);
    }
};

} // namespace

TEST_F(Waehrungen, TheStandardCurrencyStays)
{
    bListBrowser &list = open(Content::Waehrungen).LBBrowser;
    EXPECT_THAT(texts(list, 1), ElementsAre(u"CHF"_s, u"JPY"_s, u"USD"_s));
    EXPECT_THAT(texts(list, 5), ElementsAre(u"1,000000"_s, u"17000,000000"_s, u"1,100000"_s));
    picture(*window, u"waehrungen"_s);

    list.select({0, 2});
    command(u"RecordDelete"_s);
    ASSERT_EQ(questions.size(), 2);
    EXPECT_EQ(questions[0].message, u"Möchten Sie die ausgewählten Währungen endgültig löschen?"_s);
    EXPECT_EQ(questions[0].explanation, u"Die Währungen sind firmenübergreifend gültig!"_s);
    EXPECT_EQ(questions[1].message, u"Der Standardwährung kann nicht gelöscht werden!"_s);
    EXPECT_THAT(messages(), ElementsAre());
    EXPECT_THAT(texts(list, 1), ElementsAre(u"CHF"_s, u"JPY"_s));
}

// Only the stored one: its copy becomes another currency.
TEST_F(Waehrungen, TheStandardCurrencyIsLocked)
{
    edit(u"CHF"_s, u"RecordEdit"_s, [](wWaehrungBearbeiten &window) {
        EXPECT_FALSE(window.EFISOCode.IsEnabled() || window.EFKurs.IsEnabled() ||
                     window.CVBUpdateKurs.isEnabled());
        EXPECT_EQ(window.focusWidget(), &window.EFName);
        picture(window, u"waehrung-standard"_s);
        window.PBCancel.click();
    });
    edit(u"CHF"_s, u"RecordDuplicate"_s, [](wWaehrungBearbeiten &window) {
        EXPECT_EQ(window.focusWidget(), &window.EFISOCode);
        type(window, u"eur"_s);
        EXPECT_EQ(window.EFISOCode.text(), u"EUR"_s);
        window.PBOK.click();
    });
    EXPECT_THAT(messages(), ElementsAre());
    const bListBrowser &list = dynamic_cast<ListPageBase &>(*window->contentAktuell()).LBBrowser;
    EXPECT_THAT(texts(list, 1), ElementsAre(u"CHF"_s, u"EUR"_s, u"JPY"_s, u"USD"_s));
    EXPECT_EQ(list.SelCount(), 0);
    EXPECT_EQ(window->focusWidget(), &list);
}

TEST_F(Waehrungen, AdoptAllLatestRatesAtOnce)
{
    RateServer server;
    ListPageBase &page = open(Content::Waehrungen);
    const auto update = [&] {
        QMenu menu;
        page.actionMenu(menu);
        menu.actions().last()->trigger();
    };
    answer = Answer::Cancel;
    update();
    EXPECT_EQ(questions.last().message,
              u"Möchten Sie die Kurse vom 18.03.2024 für alle Währungen übernehmen?"_s);
    EXPECT_EQ(texts(page.LBBrowser, 5).last(), u"1,100000"_s);
    answer = Answer::Ok;
    update();
    EXPECT_THAT(texts(page.LBBrowser, 5), ElementsAre(u"1,000000"_s, u"17000,000000"_s, // not published
                                                      u"1,164894"_s));
    server.status = "503 Service Unavailable";
    update();
    EXPECT_THAT(messages(), ElementsAre(u"Fehler beim laden der aktuellen Kurse!"_s));
}

TEST_F(Waehrungen, AdoptTheLatestRate)
{
    RateServer server;
    edit(u"USD"_s, u"RecordEdit"_s, [&](wWaehrungBearbeiten &window) {
        EXPECT_EQ(window.STInfo.text(), u"1,100000 USD = 1 CHF"_s);
        window.EFKursFaktor.SetValue(100);
        answer = Answer::Cancel;
        window.CVBUpdateKurs.click();
        EXPECT_EQ(window.EFKurs.Value(), 1.1);
        answer = Answer::Ok;
        window.CVBUpdateKurs.click();
        EXPECT_EQ(questions.last().message, u"Aktueller Kurs (USD) vom 18.03.2024 = 1,164894"_s);
        EXPECT_EQ(window.STInfo.text(), u"116,489362 USD = 100 CHF"_s);
        picture(window, u"waehrung"_s);

        server.status = "503 Service Unavailable";
        window.CVBUpdateKurs.click();
        EXPECT_THAT(messages(), ElementsAre(u"Fehler beim laden der aktuellen Kurse!"_s,
                                            u"Der aktuelle Kurs (USD) konnte nicht ermittelt werden!"_s));
        EXPECT_EQ(window.EFKurs.Value(), 116.489362);
        window.PBOK.click();
    });
    EXPECT_EQ(byKey<cWaehrung>(context, errors, u"USD"_s)->kurs, 116.489362);
}
