#include "business/journeys/fahrtvorlage.h"
#include "business/masterdata/kostenstelle.h"
#include "business/trips/reisevorlage.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "testdatabase.h"

using testing::ElementsAre;

// For journeys and for trips.
template <typename Template>
struct Templates : BusinessDatabase {
    Template named(const QString &name)
    {
        Template result(context);
        result.firma_id = 1;
        result.vorlagetext = name;
        return result;
    }
};

using BothTemplates = testing::Types<cFahrtVorlage, cReiseVorlage>;
TYPED_TEST_SUITE(Templates, BothTemplates);

TYPED_TEST(Templates, HaveANameOfTheirOwnAndAKnownCostCentre)
{
    TypeParam wrong(this->context);
    wrong.kostenstelle = u"Bau"_s;
    EXPECT_FALSE(wrong.Save(this->errors));
    ASSERT_GE(this->errors.size(), 2);
    const QString place = u"Datensatzprüfung (Tabelle %1, Zeile 0): "_s.arg(wrong.GetTableName());
    EXPECT_EQ(this->errors[0].msg, place + u"Der Vorlagentext ist nicht vorhanden!"_s);
    EXPECT_EQ(this->errors[1].msg, place + u"Die Kostenstelle 'Bau' ist nicht gültig!"_s);

    cKostenstelle costCentre(this->context);
    costCentre.firma_id = 1;
    costCentre.name = u"Bau"_s;
    ASSERT_TRUE(costCentre.Save(this->errors));
    wrong.vorlagetext = u"Messe"_s;
    EXPECT_FALSE(wrong.Save(this->errors)); // of no firm
    wrong.firma_id = 1;
    EXPECT_TRUE(wrong.Save(this->errors)) << this->said();
    EXPECT_TRUE(wrong.Save(this->errors)) << this->said();

    EXPECT_FALSE(this->named(u"Messe"_s).Save(this->errors));
    TypeParam ofOther = this->named(u"Messe"_s);
    ofOther.firma_id = 2;
    EXPECT_TRUE(ofOther.Save(this->errors)) << this->said();
}

TYPED_TEST(Templates, KeepWhatCantBeFound)
{
    // The firm's only driver is nobody's choice.
    this->execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id) VALUES (1, '1')"_s);
    const Strecke way{{u"8000"_s, u"Zürich"_s, u"Weg 1"_s},
                      {{}, u"Bern"_s, {}},
                      {{u"4600"_s, u"Olten"_s, {}, u"Zug\\Bus"_s}}};
    TypeParam fair = this->named(u"Messe's"_s);
    fair.fahrzeug = 77;
    fair.strecke = way;
    ASSERT_TRUE(fair.Save(this->errors)) << this->said();
    ASSERT_TRUE(fair.Load(u"Messe's"_s, this->errors));
    EXPECT_EQ(fair.fahrzeug.find(this->context), nullptr);
    ASSERT_TRUE(fair.Save(this->errors)) << this->said();
    ASSERT_TRUE(fair.Load(fair.GetRowID(), this->errors));
    EXPECT_EQ(fair.fahrzeug.key(), 77);
    EXPECT_FALSE(fair.fahrer.isSet());
    EXPECT_EQ(fair.strecke.start, way.start);
    EXPECT_EQ(fair.strecke.ziel, way.ziel);
    EXPECT_EQ(fair.strecke.zwischenziel[0].notiz, u"Zug/Bus"_s);
    fair.fahrer = u"9"_s; // has left
    ASSERT_TRUE(fair.Save(this->errors) && fair.Load(fair.GetRowID(), this->errors)) << this->said();
    EXPECT_EQ(fair.fahrer.find(this->context), nullptr);
    ASSERT_TRUE(fair.Save(this->errors)) << this->said();
    EXPECT_EQ(this->selected(u"SELECT PersNr_id FROM "_s + fair.GetTableName()), QStringList{u"9"_s});
    fair.SetBlank();
    EXPECT_EQ(fair.strecke, Strecke());
}

TYPED_TEST(Templates, AreListedForAVehicleOrAText)
{
    const auto store = [&](const QString &name, RowId vehicle, const QString &reason) {
        TypeParam stored = this->named(name);
        stored.fahrzeug = vehicle;
        stored.grund = reason;
        EXPECT_TRUE(stored.Save(this->errors)) << this->said();
    };
    store(u"Messe's"_s, 77, u"Kunde"_s);
    store(u"Alle"_s, 0, u"Besuch 12"_s);
    const auto found = [&](const Vorlagensuche &search) {
        QStringList names;
        for (const TypeParam &one :
             list<TypeParam>(this->context, this->errors, TypeParam::selection(search)))
            names << one.vorlagetext;
        return names;
    };
    EXPECT_THAT(found({}), ElementsAre(u"Alle"_s, u"Messe's"_s));
    EXPECT_THAT(found({.fahrzeug = 5}), ElementsAre(u"Alle"_s));
    EXPECT_THAT(found({.fahrzeug = 77}), ElementsAre(u"Alle"_s, u"Messe's"_s));
    EXPECT_THAT(found({.text = u"12"_s}), ElementsAre(u"Alle"_s));
    EXPECT_THAT(found({.text = u"e'"_s}), ElementsAre(u"Messe's"_s));
    EXPECT_THAT(found({.order = u"-Fahrzeug_id"_s}), ElementsAre(u"Messe's"_s, u"Alle"_s));
    EXPECT_THAT(found({.order = u"1;DROP"_s}).size(), 2);
    EXPECT_TRUE(this->errors.isEmpty()) << this->said();
}

TEST(Stops, ArePackedIntoOneText)
{
    const QList<cZwischenziel> stops{{u"8000"_s, u"Zürich"_s, u"Weg 1"_s, {}},
                                     {{}, {}, u"A\\B"_s, u"Kunde"_s}};
    const QString text = cZwischenziel::GetZwischenziel(stops);
    EXPECT_EQ(text, u"8000\\Zürich\\Weg 1\\\\-\\-\\A/B\\Kunde"_s);
    EXPECT_EQ(cZwischenziel::SetZwischenziel(text)[0], stops[0]);
    EXPECT_EQ(cZwischenziel::SetZwischenziel(text)[1].notiz, u"Kunde"_s);
    for (const char16_t *packed : {u"1\\Ort\\Weg", u"1\\Ort\\Weg\\\\2\\Rest", u"\\\\\\\\1\\Ort\\Weg\\"})
        EXPECT_EQ(cZwischenziel::SetZwischenziel(QString::fromUtf16(packed)).size(), 1);
    EXPECT_TRUE(cZwischenziel::SetZwischenziel({}).isEmpty());
    EXPECT_EQ(cZwischenziel::GetZwischenzieleForInfo(stops + stops), u"Zürich\\Zürich"_s);
}

TYPED_TEST(Templates, TakeTheDefaultsThatNameThemToTheirNewName)
{
    const QString column =
        std::is_same_v<TypeParam, cFahrtVorlage> ? u"AL_FB_StandardFahrt"_s : u"AL_RK_StandardReise"_s;
    TypeParam fair = this->named(u"Messe"_s);
    ASSERT_TRUE(fair.Save(this->errors)) << this->said();
    this->execute(u"INSERT INTO VORGABEN (Firma_id, %1) VALUES (1, 'Messe'), (2, 'Messe')"_s.arg(column));
    fair.vorlagetext = u"Hausmesse"_s;
    ASSERT_TRUE(fair.Save(this->errors)) << this->said();
    EXPECT_THAT(this->selected(u"SELECT %1 FROM VORGABEN ORDER BY Firma_id"_s.arg(column)),
                ElementsAre(u"Hausmesse"_s, u"Messe"_s));
}
