#include "views/receipts/belegeerfassen.h"

#include "business/receipts/receiptfirm.h"
#include "mainwindow/contentwindow.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "ui/style.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

enum Column { Nummer = 4, Betrag = 9 };

struct ReceiptPage : ReceiptFirm, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};
    std::unique_ptr<wContentWindow> window;

    ReceiptPage()
    {
        static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
        EXPECT_TRUE(styled);
        userPref().clear();
        execute(u"UPDATE KONTO SET Status = 1"_s);
        firmsChanged();
        setKinds({{Content::Belege,
                   u"Belege"_s,
                   {Noun::Der, u"Beleg"_s, u"Belege"_s, Noun::Numerous},
                   u"wBelegeErfassen"_s,
                   ContentArt::Eingabe,
                   Access::Belege,
                   u"Kosten"_s,
                   u"page-receipt"_s,
                   createPage<wBelegeErfassen>}});
    }
    ~ReceiptPage() override
    {
        window.reset();
        userPref().clear();
    }

    // With the receipts of all years.
    wBelegeErfassen &open()
    {
        window = std::make_unique<wContentWindow>(context);
        window->resize(1280, 800);
        window->show();
        activate(*window);
        EXPECT_TRUE(window->AddContent(Content::Belege));
        page().filter.SetPeriod({.art = Period::ALLE_JAHRE});
        page().CmdAction(cmd_update);
        return page();
    }
    wBelegeErfassen &page() { return dynamic_cast<wBelegeErfassen &>(*window->contentAktuell()); }
    QStringList numbers() { return texts(page().LBBrowser, Nummer); }
    template <class Field>
    void enter(Field &field, const QString &text)
    {
        field.setFocus();
        field.SelectAll();
        type(*window, text);
        press(*window, Qt::Key_Tab);
    }
    std::vector<cBeleg> stored() { return cBeleg::GetList(context, errors); }
};

} // namespace

TEST_F(ReceiptPage, TakesReceiptsOneAfterTheOther)
{
    wBelegeErfassen &page = open();
    page.Form.EFDatum.setFocus();
    enter(page.Form.EFDatum, u"020524"_s);
    enter(page.Form.CBXBelegart, u"Taxi"_s);
    enter(page.Form.CBXBelegNr, u"T"_s);
    enter(page.Form.CBXZahlungsart, u"Bar"_s);
    enter(page.Form.EFBetrag, u"107,70"_s);
    picture(*window, u"belege_entered"_s);
    press(*window, Qt::Key_Enter, Qt::KeypadModifier);
    EXPECT_THAT(messages(), IsEmpty());
    EXPECT_THAT(numbers(), ElementsAre(u"T1"_s));

    EXPECT_TRUE(page.Form.EFDatum.hasFocus());
    EXPECT_EQ(page.Form.EFDatum.GetDate(), QDate(2024, 5, 2)); // the next one is often of the same day
    EXPECT_EQ(page.Form.EFBetrag.Value(), 0);
    EXPECT_EQ(page.PBErfassen.caption(), u"Erfassen"_s);

    page.PBErfassen.click(); // there is nothing to store
    EXPECT_TRUE(messages().contains(u"Der Beleg konnte nicht gesichert werden!"_s));
    ASSERT_EQ(stored().size(), 1);
    EXPECT_EQ(stored()[0].summeSW, 10770);
    EXPECT_EQ(stored()[0].firma_id, 1);
}

TEST_F(ReceiptPage, ChangesCopiesAndDeletes)
{
    saved(u"A1"_s);
    saved(u"A2"_s, 2000);
    wBelegeErfassen &page = open();
    picture(*window, u"belege"_s);
    page.LBBrowser.setListIndex(0);
    page.CmdAction(cmd_edit);
    EXPECT_EQ(page.PBErfassen.caption(), u"Ändern"_s);
    enter(page.Form.EFBetrag, u"55"_s);
    page.PBErfassen.click();
    EXPECT_THAT(numbers(), ElementsAre(u"A1"_s, u"A2"_s));
    EXPECT_EQ(texts(page.LBBrowser, Betrag)[0], u"55,00"_s);

    page.LBBrowser.setListIndex(1);
    page.CmdAction(cmd_duplicate);
    page.PBErfassen.click();
    EXPECT_THAT(numbers(), ElementsAre(u"A1"_s, u"A2"_s, u"A3"_s));

    page.LBBrowser.setListIndex(0);
    page.CmdAction(cmd_edit);
    page.CmdAction(cmd_delete);
    EXPECT_THAT(asked(), ElementsAre(u"Möchten Sie den ausgewählten Beleg endgültig löschen?"_s));
    waitUntil([&] { return page.LBBrowser.ListCount() == 2; });
    EXPECT_EQ(page.PBErfassen.caption(), u"Erfassen"_s); // it can't be changed any more
    EXPECT_THAT(messages(), IsEmpty());
}

TEST_F(ReceiptPage, IsFilteredAndSummed)
{
    saved(u"A1"_s);
    saved(u"B1"_s, 2550);
    const auto ofJourney = receipt(u"C1"_s);
    ofJourney->source = cBeleg::FAHRT;
    ofJourney->source_id = 5;
    ASSERT_TRUE(ofJourney->Save(errors)) << said();
    wBelegeErfassen &page = open();
    page.LBBrowser.SelectAll();
    waitUntil([&] { return !page.lastTotals().rows.empty(); });
    EXPECT_EQ(page.lastTotals().rows[0].value, 4550);

    page.filter.SetValue4Tag(u"art"_s, 1);
    page.CmdAction(cmd_update);
    EXPECT_THAT(numbers(), ElementsAre(u"A1"_s, u"B1"_s));
    page.filter.SetValue4Tag(u"betragVon"_s, 25.5);
    page.CmdAction(cmd_update);
    EXPECT_THAT(numbers(), ElementsAre(u"B1"_s));
    EXPECT_EQ(page.filter.GetFilterText().section(u" / "_s, 1),
              u"Art: Kostenbelege / Betrag: 25,50 - 0,00"_s);
}
