#include "business/trips/reisetexte.h"

#include "business/trips/reise.h"

#include <gmock/gmock.h>

using namespace mLookupAndFormat;

TEST(TripTexts, NameAbsencesAsGermanyCountsThem)
{
    const QDate before(2013, 12, 31), after(2014, 1, 1);
    EXPECT_EQ(LookupAbwesenheitName(2, before, Country::Germany), u"8-14h");
    EXPECT_EQ(LookupAbwesenheitName(2, after, Country::Germany), u"8-24h");
    EXPECT_EQ(LookupAbwesenheitName(2, {}, Country::Germany), u"8-24h");
    EXPECT_EQ(LookupAbwesenheitName(0, before, Country::Germany), u"bis 8h");
    EXPECT_EQ(LookupAbwesenheitName(5, after, Country::Austria), QString());
    EXPECT_EQ(ReiseUebernachtungArtString(2) + ReiseUebernachtungArtString(3), u"Kombiniertkeine");
}

TEST(TripTexts, TellWhatIsKnownOfATrip)
{
    cReise trip{iQueryContext()};
    const auto details = [&] {
        QStringList lines;
        for (const auto &[caption, value] : trip.GetDetailInfo()) {
            if (!value.isEmpty())
                lines << caption + u' ' + value;
        }
        return lines;
    };
    EXPECT_THAT(details(),
                testing::ElementsAre(u"ReiseNr:  ", u"Reiseart: unbekannt", u"Übernachtung: keine"));
    trip.art = cReise::NurBelege;
    trip.datumvon = mDateTime::moment({2024, 4, 15});
    trip.datumbis = mDateTime::moment({2024, 4, 16}, {17, 5});
    trip.strecke.zwischenziel = {{{}, u"Bern"_s, {}, {}}, {u"1200"_s, u"Genf"_s, u"Quai 1"_s, u"Kunde"_s}};
    trip.notizen = u"a\nb\rc"_s;         // the last one as older files have it
    trip.fahrerName = u"Muster, Anna"_s; // who is no longer there
    EXPECT_THAT(details(),
                testing::ElementsAre(u"ReiseNr:  ", u"Reiseart: Nur Belege", u"Übernachtung: keine",
                                     u"Reisebeginn: 15.04.2024  00:00 Uhr",
                                     u"Reiseende: 16.04.2024  17:05 Uhr", u"Zwischenziel 1: Bern",
                                     u"Zwischenziel 2: 1200 Genf, Quai 1 (Kunde)", u"Notizen: a b c"));
}

TEST(TripTexts, OfferTheKindsOfTheCountry)
{
    const auto textOf = [](const cMenuList &menu) {
        QString text;
        for (const MenuRow &row : menu)
            text += row.tag + row.name + u' ';
        return text;
    };
    EXPECT_EQ(textOf(cReise::ArtGetMenuList()), u"1Inland 2Ausland 3Nur Belege ");
    EXPECT_EQ(cReise::ArtGetString(3) + cReise::ArtGetString(4), u"Reisebelegekeine");
    EXPECT_EQ(textOf(cReise::FahrzeugArtGetMenuList(Country::Switzerland)),
              u"0keine Fahrzeugart 1Personenwagen 2Motorrad/Motorroller 3Moped/Mofa 4Velo 6Taxi ");
    EXPECT_EQ(textOf(cReise::FahrzeugArtGetMenuList(Country::Austria)),
              u"0keine Fahrzeugart 1Kraftwagen 2Motorrad/Motorroller 3Moped/Mofa 4Fahrrad ");

    const QDate before(2013, 12, 31), after(2014, 1, 1);
    EXPECT_EQ(textOf(AbwesenheitGetMenulist(before, before, Country::Germany)),
              u"0bis 8h 28-14h 314-24h 4ab 24h ");
    EXPECT_EQ(textOf(AbwesenheitGetMenulist(before, after, Country::Germany)),
              u"0bis 8h 2ab 8h 3ab 14h 4ab 24h ");
    EXPECT_EQ(textOf(AbwesenheitGetMenulist(after, after, Country::Germany)), u"0bis 8h 28-24h 4ab 24h ");
    EXPECT_EQ(textOf(AbwesenheitGetMenulist(after, after, Country::Austria)), QString());
}
