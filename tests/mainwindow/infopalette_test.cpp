/*
 * Sends the info palette the messages that a page would send and checks what its labels and lists
 * then show. Totals travel as one value under the key Summen and accounts as a list of row ids
 * under Konten, both wrapped in a QVariant. Only the test of the balances fills tables first.
 * Where the display follows later, the tests wait until a label or list has become visible.
 */
#include "mainwindow/infoarea.h"
#include "mainwindow/infopalette.h"
#include "support/drive.h"
#include "testdatabase.h"
#include "toypages.h"

namespace {

TEST(InfoPalette, ShowsWhatThePageSendsAndNothingOfEarlierTotals)
{
    cInfoPaletteControl palette;
    const auto send = [&](const Totals &totals) {
        palette.FireInfo(InfoTyp::Summen, {{u"Summen"_s, QVariant::fromValue(totals)}});
    };
    // Amounts and percentages come as hundredths: -123456 is shown as -1.234,56 and 2550 as 25,50.
    // Kilometres are whole numbers, so 12345 stays as it is. The empty second entry keeps its
    // place as a blank row, so the entries after it are found in rows 2 and 3.
    send({u"Fahrtenbuch"_s,
          {{u"Km Gesamt"_s, 12345, Total::Kilometres, true},
           {},
           {u"Anteil Privat (%)"_s, 2550, Total::Percent},
           {u"Belege"_s, -123456}}});
    EXPECT_EQ(palette.STArt.text(), u"Fahrtenbuch"_s);
    EXPECT_EQ(palette.rows[0].label.text(), u"Km Gesamt:"_s);
    EXPECT_EQ(palette.rows[0].betrag.text(), u"12345"_s);
    EXPECT_TRUE(palette.rows[0].betrag.font().bold());
    EXPECT_EQ(palette.rows[1].betrag.text(), QString());
    EXPECT_EQ(palette.rows[2].betrag.text(), u"25,50"_s);
    EXPECT_EQ(palette.rows[3].betrag.text(), u"-1.234,56"_s);
    palette.resize(200, 300);
    picture(palette, u"infopalette"_s);

    palette.FireInfo(InfoTyp::Summen, {}); // the page is about to load: what is shown stays
    EXPECT_EQ(palette.STArt.text(), u"Fahrtenbuch"_s);
    // One row now follows four, so row 0 has to lose its bold type and row 3 its text, or old
    // figures would stand beside the new total.
    send({u"Belegliste"_s, {{u"Betrag"_s, 0}}});
    EXPECT_FALSE(palette.rows[0].betrag.font().bold());
    EXPECT_EQ(palette.rows[3].label.text(), QString());
}

TEST(InfoPalette, ShowsARowWholeOrNotAtAll)
{
    QWidget area; // gives it less room than it asks for
    cInfoPaletteControl palette;
    palette.setParent(&area);
    Totals totals{u"Reisekosten"_s};
    for (size_t row = 0; row < palette.rows.size(); ++row)
        totals.rows.push_back({u"zu verrechnender Vorschuss"_s, -123456}); // takes two lines
    totals.rows.back().bold = true;
    palette.FireInfo(InfoTyp::Summen, {{u"Summen"_s, QVariant::fromValue(totals)}});
    area.show();
    palette.show();
    const auto shownAt = [&](int height) {
        palette.resize(200, height);
        picture(palette, u"infopalette-%1"_s.arg(height));
        int shown = 0;
        for (const auto &row : palette.rows) {
            if (!row.label.isVisible())
                continue;
            ++shown;
            // heightForWidth is what the wrapped text needs at this width; a label cut to its
            // first line fails here.
            EXPECT_GE(row.label.height(), row.label.heightForWidth(row.label.width())) << height;
            EXPECT_LE(row.label.geometry().bottom(), height);
        }
        return shown;
    };
    EXPECT_EQ(shownAt(600), 13);
    const int few = shownAt(120);
    EXPECT_TRUE(few > 0 && few < 13) << few;
    EXPECT_TRUE(palette.rows.back().label.isVisible()) << "the payout is what counts";
    EXPECT_EQ(shownAt(600), 13);
    EXPECT_EQ(shownAt(palette.sizeHint().height()), 13); // it asks for as much as it needs
    // One pixel less must cost a row, which proves that the hint contains no spare height.
    EXPECT_LT(shownAt(palette.sizeHint().height() - 1), 13);
}

// The payout stands last.
TEST(InfoPalette, GetsRoomForLargeTotalsAtOnce)
{
    useStyleOfTests();
    QWidget navigator;
    cInfoArea area(navigator);
    area.resize(217, 1200);
    area.show();
    const auto settings = std::make_shared<cPropertyList>();
    settings->SetInteger(u"Navi_InfoPanel_EIN"_s, int(DetailTyp::Salden));
    area.useSettings(settings);
    cInfoPaletteControl *palette = nullptr;
    for (QWidget *part : area.findChildren<QWidget *>())
        palette = palette ? palette : dynamic_cast<cInfoPaletteControl *>(part);
    ASSERT_TRUE(palette);
    // As hundredths these are 1,00 and 10.000.000,00, so the second round needs a wider column for
    // the amounts.
    for (const double value : {100., 1e9}) {
        Totals totals{u"Reisekosten"_s};
        for (size_t row = 0; row < palette->rows.size(); ++row)
            totals.rows.push_back({u"Öffentlicher Verkehr Pauschal"_s, value});
        area.FireInfo(InfoTyp::Summen, {{u"Summen"_s, QVariant::fromValue(totals)}});
        waitUntil([&] { return palette->rows.back().label.isVisible(); });
        picture(area, u"infoarea"_s);
    }
}

using Salden = BusinessDatabase;

TEST_F(Salden, ShowTheAccountsNamedLastAtTheEnd)
{
    execute(u"INSERT INTO KONTO (Firma_id, Typ, Bezeichnung, Nummer) VALUES (1, 0, 'Parken', 6200), "
            "(1, 1, 'Bar', 1000)"_s);
    // Bar is expected to get 1250 + 8000 = 9250, shown as 92,50, and Parken 1250, shown as 12,50.
    // The 99 belongs to company 2 and must not be counted.
    execute(u"INSERT INTO BELEG (Firma_id, Text, Zahlungsart, SummeSW) VALUES (1, 'Parken', 'Bar', 1250), "
            "(1, 'Bahn', 'Bar', 8000), (2, 'Parken', 'Bar', 99)"_s);
    cInfoPaletteControl palette;
    palette.resize(260, 500);
    palette.show();
    EXPECT_FALSE(palette.Salden.isVisible());
    // The messages add up: account 2 stays from the first one, account 1 is named again and so
    // moves behind it, and 99 gives no line. That leaves Bar before Parken.
    for (const QList<RowId> &accounts : {QList<RowId>{1, 2}, QList<RowId>{1, 99}})
        palette.FireInfo(InfoTyp::Konten, {{u"Konten"_s, QVariant::fromValue(accounts)}});
    waitUntil([&] { return palette.Salden.isVisible(); });
    picture(palette, u"kontensalden"_s);
    EXPECT_EQ(texts(palette.Salden.LBSalden, 1), (QStringList{u"Bar"_s, u"Parken"_s}));
    EXPECT_EQ(texts(palette.Salden.LBSalden, 2), (QStringList{u"92,50"_s, u"12,50"_s}));
}

} // namespace
