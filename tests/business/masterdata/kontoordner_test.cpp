#include "business/masterdata/kontoordner.h"

#include <gtest/gtest.h>

static QString namesOf(const cTreeList &parent)
{
    QStringList names;
    for (const auto &node : parent.children()) {
        EXPECT_TRUE(node->isFolder && node->itemBold && !node->isExpanded && node->itemID < 0);
        names << node->itemText + (node->HasChildren() ? u" (%1)"_s.arg(namesOf(*node)) : QString());
    }
    return names.join(u", "_s);
}

TEST(AccountFolders, AreThoseOfTheFirmsCountry)
{
    const QString payments = u"Zahlungsarten (Firma, Privat)"_s;
    const std::tuple<Edition, Country, QString> cases[] = {
        {Edition::Zephon, Country::Germany,
         u"Belegarten (Allgemein, Arbeitnehmer/in, Unternehmer/in, Kfz), %1, "
         "Reisekosten (Arbeitnehmer/in, Unternehmer/in), Sonstige"_s.arg(payments)},
        {Edition::Zephon, Country::Austria,
         u"Belegarten (Allgemein, Dienstnehmer/in, Unternehmer/in, Kfz), %1, "
         "Reisekosten (Allgemein, Dienstnehmer/in, Unternehmer/in), Sonstige"_s.arg(payments)},
        {Edition::Zephon, Country::Switzerland, u"Belegarten (Allgemein, Kfz), "_s + payments},
        {Edition::Zephon, Country::None, QString()},
        {Edition::Tollwick, Country::Germany,
         u"Belegarten (Allgemein, Arbeitnehmer/in, Unternehmer/in, Kfz), %1, "
         "Reisekosten (Allgemein, Arbeitnehmer/in, Unternehmer/in), Sonstige"_s.arg(payments)},
    };
    for (const auto &[edition, country, names] : cases)
        EXPECT_EQ(namesOf(*GetKontoordner(rules(edition, country))), names);
}

// Accounts find their place by it, and the user sees the tree as he left it.
TEST(AccountFolders, HoldATypeAndAGroupAndStayOpen)
{
    const Rules firm = rules(Edition::Zephon, Country::Austria);
    const auto shown = GetKontoordner(firm);
    auto &general = dynamic_cast<Kontozeile &>(shown->GetNode({2, 0}));
    EXPECT_EQ(general.typ, 2);
    EXPECT_EQ(general.gruppe, 6);
    EXPECT_EQ(dynamic_cast<Kontozeile &>(shown->GetChildAt(2)).gruppe, 0);

    general.isExpanded = true; // in a folder that is closed
    const auto next = GetKontoordner(firm, shown.get());
    EXPECT_TRUE(next->GetNode({2, 0}).isExpanded);
    EXPECT_FALSE(next->GetNode({2}).isExpanded);
    EXPECT_FALSE(next->GetNode({0, 0}).isExpanded);
}
