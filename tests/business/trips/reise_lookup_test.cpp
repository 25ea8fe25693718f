#include "business/journeys/eingaben.h"
#include "trips.h"

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(Trips, AreFoundByWhatIsKnownOfThem)
{
    const QString insert =
        u"INSERT INTO REISE (Firma_id, Reise_id, ReiseNr, DatumVon, DatumBis, Status, Art, "
        "PersNr_id, PersName, StartOrt, ZielOrt, Notizen) VALUES "_s;
    execute(insert +
            u"(1, 1, 'a', '2024-05-03 08:00:00', '2024-05-09 18:00:00', 0, 1, 'P-1', 'Muster, Anna', "
            "'Bern', 'Zürich', ''), "
            "(1, 2, 'b', '2024-05-01 00:00:00', '2024-05-02 08:00:00', 1, 2, 'P-2', 'Beispiel, Bo', "
            "'Genf', 'Rom', 'bei Zürich'), "
            "(1, 3, 'c77', '2023-06-07 23:59:59', '2023-06-07 23:59:59', 0, 3, '', '', '', '', ''), "
            "(2, 1, 'd', '2025-01-01 00:00:00', '2025-01-01 00:00:00', 0, 1, 'P-1', 'Muster, Anna', "
            "'Bern', 'Zürich', '')"_s);
    execute(u"UPDATE REISE SET Vorlagetext = 'Messe 4711' WHERE ReiseNr = 'b'"_s);
    const QDate may(2024, 5, 1);
    const std::pair<Dictionary, QString> cases[] = {
        {{}, u"c77ba"_s},
        {{{u"p1Von"_s, may}, {u"p1Bis"_s, may}}, u"b"_s},
        {{{u"p1Von"_s, may.addDays(3)}, {u"p1Bis"_s, may.addDays(20)}}, u""_s}, // it has begun before
        {{{u"statusExport"_s, 2}}, u"b"_s},
        {{{u"statusExport"_s, 1}, {u"art"_s, cReise::Inland}}, u"a"_s},
        {{{u"fahrer"_s, u"muster"_s}, {u"startort"_s, u"ern"_s}}, u"a"_s},
        {{{u"subSearch"_s, u"zürich"_s}}, u"ba"_s},
        {{{u"subSearch"_s, u"0023"_s}}, u"c77"_s}, // a year
        {{{u"subSearch"_s, u"77"_s}}, u"c77"_s},
        {{{u"subSearch"_s, u"messe"_s}}, u"b"_s},
        {{{u"subSearch"_s, u"4711"_s}}, u"b"_s},
    };
    for (const auto &[search, found] : cases) {
        QString numbers;
        for (const cReise &trip : cReise::GetList(context, errors, search))
            numbers += trip.reiseNr;
        EXPECT_EQ(numbers, found) << (search.isEmpty() ? "" : search.begin()->key.toStdString()) << said();
    }

    EXPECT_EQ(cReise::GetObjectViaReiseID(context, errors, 2)->reiseNr, u"b");
    EXPECT_EQ(cReise::GetObjectViaReiseID(context, errors, 4), nullptr);
    EXPECT_EQ(cReise::GetLastDatumVon(context), mDateTime::moment({2024, 5, 3}, {8, 0}));
    EXPECT_EQ(cReise::GetLastDatumBis(context), mDateTime::moment({2024, 5, 9}, {18, 0}));
    EXPECT_EQ(cReise::GetLastDateForTraveller(context, u"P-2"_s), mDateTime::moment({2024, 5, 2}, {8, 0}));
    EXPECT_FALSE(cReise::GetLastDatumBis(iQueryContext(3)).isValid());
}

TEST_F(Trips, RememberWhatWasEntered)
{
    const auto namesOf = [](const cMenuList &menu) {
        QStringList names;
        for (const MenuRow &row : menu)
            names << row.name;
        return names;
    };
    execute(u"INSERT INTO REISE (Firma_id, Art, GrundDerReise, StartPlz, StartOrt, ZielPlz, ZielOrt, "
            u"Zwischenziel) "
            "VALUES (1, 1, 'Messe', '3000', 'Bern', '8000', '', '1200\\Genf\\-\\'), "
            "(1, 2, 'Messe', '3000', 'Bern', '00100', 'Rom', '-\\Genf\\Quai 1\\x\\8000\\-\\-\\'), "
            "(2, 1, 'Kur', '7000', 'Chur', '', '', '9000\\St. Gallen\\-\\')"_s);
    execute(u"INSERT INTO REISEVORLAGE (Firma_id, GrundDerReise, ReiseZielPlz, ReiseZielOrt) "
            "VALUES (1, 'Besuch', '8000', 'Zürich')"_s);

    const Eingaben &trips = eingabenInReisen;
    EXPECT_THAT(namesOf(trips.GetGruende(context, errors)), ElementsAre(u"Besuch", u"Messe"));
    EXPECT_THAT(namesOf(trips.GetAdressen(context, errors, u"ZielOrt"_s, cReise::Inland)), IsEmpty());
    EXPECT_THAT(namesOf(trips.GetAdressen(context, errors, u"ZielPlz"_s, cReise::Ausland)),
                ElementsAre(u"00100", u"8000"));
    EXPECT_THAT(trips.GetZwischenziele(context, errors, 0), ElementsAre(u"1200", u"8000"));
    EXPECT_THAT(trips.GetZwischenziele(context, errors, 1), ElementsAre(u"Genf"));
    const std::pair<QString, QString> places[] = {{u"3000"_s, u"Bern"_s}, {u"8000"_s, u"Zürich"_s},
                                                  {u"7000"_s, u"Chur"_s}, {u"1200"_s, u"Genf"_s},
                                                  {u"9000"_s, {}},        {u"-"_s, {}}};
    for (const auto &[plz, ort] : places)
        EXPECT_EQ(trips.GetValueOrt(context, errors, plz), ort) << plz.toStdString();
    EXPECT_EQ(eingabenInFahrten.GetValueOrt(context, errors, u"3000"_s), QString());
    EXPECT_THAT(namesOf(eingabenInFahrten.GetGruende(context, errors)), IsEmpty());
    EXPECT_THAT(namesOf(eingabenInFahrten.GetAdressen(context, errors, u"StartOrt"_s)), IsEmpty());
    EXPECT_TRUE(errors.isEmpty()) << said();
}
