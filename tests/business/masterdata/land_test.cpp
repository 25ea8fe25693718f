#include "business/masterdata/land.h"
#include "business/masterdata/pauschale.h"
#include "testdatabase.h"

using testing::ElementsAre;

namespace {

struct CountriesAbroad : BusinessDatabase {
    CountriesAbroad() { execute(u"INSERT INTO FIRMA (_rowid, FALand) VALUES (1, 'Schweiz')"_s); }

    cLand country(const QString &name, const QString &code = {})
    {
        cLand result(context);
        result.firma_id = 1;
        result.name = name;
        result.isoCode = code;
        return result;
    }
    cLand stored(const QString &name, const QString &code = {})
    {
        cLand result = country(name, code);
        EXPECT_TRUE(result.Save(errors)) << said();
        return result;
    }
    QStringList found(const Landsuche &search)
    {
        QStringList names;
        for (const cLand &one : cLand::GetList(context, errors, search))
            names << one.name;
        return names;
    }
    void addRate(const QString &country)
    {
        cPauschale rate(context);
        rate.firma_id = 1;
        rate.pauschaleArt = cPauschale::Ausland;
        rate.auslandName = country;
        rate.name = u"Verpflegung "_s + country;
        rate.pauschaleSatz.add({2020, 1, 1}, 6000);
        EXPECT_TRUE(rate.Save(errors)) << said();
    }
};

} // namespace

TEST_F(CountriesAbroad, SayEverythingThatIsWrong)
{
    stored(u"Malta"_s, u"MT"_s);
    const std::pair<cLand, QString> cases[] = {
        {country(u""_s), u"Der Name des Landes ist nicht vorhanden"_s},
        {country(u"Italien"_s, u"ITA"_s), u"Der ISO-Code muss aus 2 Buchstaben bestehen!"_s},
        {country(u"SCHWEIZ"_s), u"Das eigene Land kann nicht hinzugefügt werden!"_s},
        {country(u"Malta"_s), u"Der Name ist nicht eindeutig (wird bereits verwendet)!"_s},
    };
    for (const auto &[wrong, reason] : cases) {
        errors.clear();
        EXPECT_FALSE(cLand(wrong).Save(errors));
        EXPECT_EQ(errors.first().msg, u"Datensatzprüfung (Tabelle LAND, Zeile 0): "_s + reason);
        EXPECT_TRUE(cLand(wrong).Save(errors, false));
        execute(u"DELETE FROM LAND WHERE _rowid > 1"_s);
    }
}

TEST_F(CountriesAbroad, OfAFirmWithoutACountryNeedANameToo)
{
    execute(u"UPDATE FIRMA SET FALand = ''"_s);
    EXPECT_FALSE(country({}, u"CHE"_s).Save(errors));
    ASSERT_GE(errors.size(), 3);
    EXPECT_TRUE(errors[0].msg.endsWith(u"Der Name des Landes ist nicht vorhanden"_s));
    EXPECT_TRUE(errors[1].msg.endsWith(u"Der ISO-Code muss aus 2 Buchstaben bestehen!"_s));
    EXPECT_TRUE(errors[2].msg.endsWith(u"Das eigene Land kann nicht hinzugefügt werden!"_s));
}

TEST_F(CountriesAbroad, KeepTheirNumber)
{
    cLand first = stored(u"Malta"_s);
    cLand second = country(u"Italien"_s);
    second.land_id = 7;
    ASSERT_TRUE(second.Save(errors));
    cLand copy(context);
    ASSERT_TRUE(copy.Duplicate(first.GetRowID(), errors));
    copy.name = u"Gozo"_s;
    ASSERT_TRUE(copy.Save(errors)) << said();
    EXPECT_EQ(copy.land_id, 8);
    first.land_id = 3; // flat rates and trips would lose it
    ASSERT_TRUE(first.Save(errors));
    EXPECT_EQ(cLand::GetLandID(context, errors, u"Malta"_s), 1);
    EXPECT_EQ(cLand::GetNameViaLandID(context, errors, 7), u"Italien"_s);
    EXPECT_EQ(cLand::GetLandID(context.withFirma(2), errors, u"Malta"_s), 0);

    // A template for trips to a country that was deleted doesn't lead to the next one.
    execute(u"INSERT INTO REISEVORLAGE (Firma_id, ReiseZielLandID) VALUES (1, 8), (2, 50)"_s);
    ASSERT_TRUE(copy.Delete(errors, false)) << said();
    EXPECT_EQ(stored(u"Kreta"_s).land_id, 9);

    // Without the greatest number there is no next one.
    execute(u"ALTER TABLE LAND RENAME TO AWAY"_s);
    errors.clear();
    EXPECT_FALSE(country(u"Zypern"_s).Save(errors));
    EXPECT_FALSE(errors.isEmpty());
}

TEST_F(CountriesAbroad, AreRenamedEverywhere)
{
    cLand country = stored(u"Burma"_s);
    addRate(u"Burma"_s);
    execute(u"INSERT INTO TAGESPAUSCHALE (Firma_id, VLand, UELand) VALUES (1, 'Burma', 'Malta'), "
            "(1, '', 'Burma'), (2, 'Burma', '')"_s);
    execute(u"INSERT INTO TAGESPAUSCHALE (Firma_id, Reise_id, VLand, UELand) VALUES (1, 7, 'Burma', '')"_s);
    execute(u"INSERT INTO REISE (Firma_id, Reise_id, _version) VALUES (1, 7, 1), (1, 8, 1), (2, 7, 1)"_s);

    // The same object twice: the second time it has another name to leave.
    for (const QString &name : {u"Birma"_s, u"Myanmar"_s}) {
        country.name = name;
        ASSERT_TRUE(country.Save(errors)) << said();
    }
    EXPECT_THAT(selected(u"SELECT VLand || '/' || UELand FROM TAGESPAUSCHALE"_s),
                ElementsAre(u"Myanmar/Malta"_s, u"/Myanmar"_s, u"Burma/"_s, u"Myanmar/"_s));
    // Who has the trip open can't write the former name back.
    EXPECT_THAT(selected(u"SELECT _version FROM REISE"_s), ElementsAre(u"3"_s, u"1"_s, u"1"_s));
    execute(u"DELETE FROM REISE"_s);
    EXPECT_THAT(selected(u"SELECT ALandName FROM PAUSCHALE"_s), ElementsAre(u"Myanmar"_s));

    // One that was not read after its first save has nothing to rename.
    cLand late = stored(u"Malta 2"_s);
    ASSERT_TRUE(late.Save(errors));
    EXPECT_THAT(selected(u"SELECT VLand FROM TAGESPAUSCHALE WHERE VLand = ''"_s), ElementsAre(u""_s));

    EXPECT_FALSE(country.Delete(errors));
    ASSERT_EQ(errors.size(), 2);
    EXPECT_EQ(errors[0].msg, u"Das Land 'Myanmar' wird bereits in einer Auslandreise verwendet."_s);
    EXPECT_EQ(errors[1].msg,
              u"Datensatzprüfung (Tabelle LAND, Zeile 1): Das Land kann nicht gelöscht werden!"_s);
    execute(u"DELETE FROM TAGESPAUSCHALE WHERE Firma_id = 1"_s);
    execute(u"INSERT INTO REISE (Firma_id, ZielLandID) VALUES (1, ?)"_s, {country.land_id});
    EXPECT_FALSE(country.Delete(errors)); // a trip goes there
    execute(u"DELETE FROM REISE"_s);
    execute(u"INSERT INTO REISEVORLAGE (Firma_id, ReiseZielLandID) VALUES (1, ?)"_s, {country.land_id});
    errors.clear();
    EXPECT_FALSE(country.Delete(errors)); // or will go there
    EXPECT_EQ(errors[0].msg, u"Das Land 'Myanmar' wird in den Reisevorlagen verwendet."_s);
    execute(u"DELETE FROM REISEVORLAGE"_s);
    EXPECT_TRUE(country.Delete(errors)) << said();
    EXPECT_THAT(selected(u"SELECT Name FROM PAUSCHALE"_s), testing::IsEmpty());
}

TEST_F(CountriesAbroad, LeaveTheRatesOfOthersWithTheirNumber)
{
    cLand malta = stored(u"Malta"_s);
    stored(u"Zypern"_s);
    addRate(u"Malta"_s);
    addRate(u"Zypern"_s);
    for (const QString &column : {u"LAND SET Land_id"_s, u"PAUSCHALE SET ALand_id"_s})
        execute(u"UPDATE %1 = 1"_s.arg(column));
    malta.name = u"Republik Malta"_s;
    ASSERT_TRUE(malta.Save(errors)) << said();
    EXPECT_THAT(selected(u"SELECT ALandName FROM PAUSCHALE"_s),
                ElementsAre(u"Republik Malta"_s, u"Zypern"_s));
    ASSERT_TRUE(malta.Delete(errors)) << said();
    EXPECT_THAT(selected(u"SELECT ALandName FROM PAUSCHALE"_s), ElementsAre(u"Zypern"_s));
}

TEST_F(CountriesAbroad, AreFound)
{
    cLand egypt = stored(u"Ägypten"_s, u"EG"_s);
    egypt.gruppe = 2;
    egypt.gueltigBis = QDate(2020, 12, 31);
    ASSERT_TRUE(egypt.Save(errors));
    cLand cyprus = stored(u"Zypern"_s, u"CY"_s);
    cyprus.gueltigAb = QDate(2022, 5, 1);
    cyprus.status = false;
    ASSERT_TRUE(cyprus.Save(errors));
    // As older files have them from flat rates.
    execute(u"INSERT INTO LAND (Firma_id, Land_id, Name) VALUES (1, 3, 'Malta')"_s);

    const std::pair<Landsuche, QStringList> cases[] = {
        {{}, {u"Ägypten"_s, u"Malta"_s, u"Zypern"_s}},
        {{.aktiv = true}, {u"Ägypten"_s}},
        {{.aktiv = false}, {u"Malta"_s, u"Zypern"_s}},
        {{.von = {2020, 12, 31}, .bis = {2021, 1, 31}}, {u"Ägypten"_s, u"Malta"_s}},
        {{.von = {2021, 1, 1}, .bis = {2021, 1, 31}}, {u"Malta"_s}},
        {{.von = {2021, 1, 1}, .bis = {2022, 5, 1}}, {u"Malta"_s, u"Zypern"_s}},
        {{.von = {2021, 1, 1}}, {u"Ägypten"_s, u"Malta"_s, u"Zypern"_s}},
        {{.gruppe = cLand::GetGruppe(u"afrika"_s)}, {u"Ägypten"_s}},
        {{.gruppe = cLand::GetGruppe(u"Keine Angabe"_s)}, {u"Malta"_s, u"Zypern"_s}},
        {{.gruppe = cLand::GetGruppe(u"Keine"_s)}, {}},
        {{.name = u"ägy"_s}, {u"Ägypten"_s}},
        {{.isoCode = u"c"_s}, {u"Zypern"_s}},
        {{.text = u"eg"_s}, {u"Ägypten"_s}},
        {{.text = u"'"_s}, {}},
    };
    for (const auto &[search, expected] : cases)
        EXPECT_EQ(found(search), expected) << expected.join(u", "_s).toStdString();
    EXPECT_THAT(cPauschale::AuslandGetMenuList(context, errors),
                ElementsAre(MenuRow{u"Keine Angabe"_s, u"0"_s}, MenuRow{u"Ägypten"_s, u"1"_s},
                            MenuRow{u"Malta"_s, u"3"_s}, MenuRow{u"Zypern"_s, u"2"_s}));
    EXPECT_EQ(cLand::GruppeGetMenulist().Name4Tag(u"0"), u"Keine"_s);
    EXPECT_EQ(cLand::GruppeGetMenulist().Name4Tag(u"5"), u"Australien"_s);
}

TEST_F(CountriesAbroad, ChangeTogether)
{
    cLand country = stored(u"Malta"_s, u"MT"_s);
    country.gueltigBis = QDate(2030, 12, 31);
    ASSERT_TRUE(country.Save(errors));
    cLand elsewhere(context);
    ASSERT_TRUE(elsewhere.Load(country.GetRowID(), errors));

    EXPECT_TRUE(country.BatchChange(errors, {.gruppe = 1, .gueltigBis = QDate(), .status = false})) << said();
    ASSERT_TRUE(country.Load(country.GetRowID(), errors));
    EXPECT_EQ(country.isoCode, u"MT"_s);
    EXPECT_EQ(country.gruppe, 1);
    EXPECT_FALSE(country.gueltigBis.isValid());
    EXPECT_FALSE(country.status);

    EXPECT_FALSE(elsewhere.Save(errors)); // it would undo the change
    EXPECT_FALSE(country.BatchChange(errors, {.isoCode = u"MLT"_s}));
}
