#include "records/fahrtenxml.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static std::optional<FahrtenXml> journeysIn(const char *content, ErrorList &errors)
{
    return mLookupAndFormat::ReadImportFileXML(content, errors);
}

TEST(JourneysFromXml, ComeInTheColumnsOfTheFirstOne)
{
    ErrorList errors;
    const auto read =
        journeysIn("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\r\n"
                   "<!DOCTYPE fahrten SYSTEM \"fahrten.dtd\">\r\n"
                   "<?xml-stylesheet type=\"text/xsl\" href=\"fahrten.xsl\"?>\r\n"
                   "<Fahrten><!-- 2016 -->\r\n"
                   "<Fahrt\r\n  nr=\"1\"><abfahrt_zeitpunkt>2016-03-01T08:15:42</abfahrt_zeitpunkt>"
                   "<fahrer>Anna Maria Muster</fahrer><notiz>Zwei\r\n  Zeilen &amp; mehr</notiz></Fahrt>"
                   "<Sonstiges><Fahrt/></Sonstiges>"
                   "<Fahrt><km>12</km><notiz/><fahrer>Muster</fahrer>"
                   "<abfahrt_zeitpunkt>morgen</abfahrt_zeitpunkt></Fahrt></Fahrten>",
                   errors);
    ASSERT_TRUE(read) << qPrintable(cErrorLog::LogToString(errors));
    EXPECT_THAT(read->spalten, ElementsAre(u"abfahrt_zeitpunkt"_s, u"fahrer_vorname"_s, u"fahrer_name"_s,
                                           u"notiz"_s, u"km"_s));
    ASSERT_EQ(read->fahrten.size(), 2);
    EXPECT_THAT(read->fahrten[0].werte, ElementsAre(u"2016-03-01 08:15:00"_s, u"Anna Maria"_s, u"Muster"_s,
                                                    u"Zwei Zeilen & mehr"_s, QString()));
    EXPECT_THAT(read->fahrten[1].werte, ElementsAre(QString(), QString(), u"Muster"_s, QString(), u"12"_s));
}

TEST(JourneysFromXml, HaveTheReceiptsThatFollowThem)
{
    ErrorList errors;
    const auto read = journeysIn(
        "<x><Fahrzeugkosten><beleg_text>Ohne Fahrt</beleg_text></Fahrzeugkosten><Fahrt/>"
        "<Fahrzeugkosten><liter>45.125</liter><beleg_text>Tanken</beleg_text><waehrung_betrag>1.234,56"
        "</waehrung_betrag><vorsteuer_kuerzel>voll</vorsteuer_kuerzel><beleg_datum>2016-03-01</beleg_datum>"
        "</Fahrzeugkosten><Fahrzeugkosten><beleg_text>-</beleg_text><liter>3</liter></Fahrzeugkosten><Fahrt/"
        "></x>",
        errors);
    ASSERT_TRUE(read);
    ASSERT_EQ(read->fahrten.size(), 2);
    EXPECT_TRUE(read->fahrten[1].belege.isEmpty());
    const auto &receipts = read->fahrten[0].belege;
    ASSERT_EQ(receipts.size(), 2);
    EXPECT_EQ(receipts[0].datum, QDate(2016, 3, 1));
    EXPECT_EQ(receipts[0].betrag, 1234.56);
    EXPECT_EQ(receipts[0].liter, 45.125);
    EXPECT_TRUE(receipts[0].mitVorsteuer);
    EXPECT_EQ(receipts[1].text, u"Sonstige Belege");
    EXPECT_EQ(receipts[1].liter, 0);
}

TEST(JourneysFromXml, AreNotReadFromADamagedFile)
{
    ErrorList errors;
    EXPECT_FALSE(journeysIn("", errors));
    EXPECT_TRUE(errors.isEmpty());
    for (const char *damaged : {"<x><Fahrt><km>1</Fahrt></x>", "<x><Fahrt><km>1</km></Fahrt>", "km;1"}) {
        errors.clear();
        EXPECT_FALSE(journeysIn(damaged, errors));
        ASSERT_EQ(errors.size(), 1) << damaged;
        EXPECT_TRUE(errors.first().msg.startsWith(u"Die xml-Daten konnten nicht geladen werden: "));
    }
}
