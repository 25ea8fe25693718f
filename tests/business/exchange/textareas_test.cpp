#include "business/exchange/textareas.h"

#include "business/exchange/zuordnung.h"
#include "business/journeys/fahrt.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/trips/reisevorlage.h"
#include "travellingfirm.h"

namespace {

QString readText(const TextArea &area, cDatabaseTable &record, const QString &field, const QString &text,
                 Decimals decimals = Decimals::AsTheUser)
{
    const auto read = area.reader(field);
    return read ? read(record, text, decimals) : QString();
}

struct TextAreas : TravellingFirm {
    template <class Record>
    void store(Record &record)
    {
        record.firma_id = context.GetFirmaID();
        ASSERT_TRUE(record.Save(errors)) << said();
    }
    Dictionary written(const QString &bereich, const cDatabaseTable &record)
    {
        const QStringList fields = exportFields(bereich);
        Dictionary texts;
        textArea(bereich)->write(
            context, {record.GetRowID()}, fields,
            [&](const QStringList &line) {
                for (qsizetype i = 0; i < fields.size(); ++i)
                    texts.set(fields[i], line.value(i));
            },
            errors);
        return texts;
    }
    void expect(const Dictionary &texts, const Dictionary &expected)
    {
        for (const auto &[field, text] : expected)
            EXPECT_EQ(texts.text(field), text.toString()) << field.toStdString();
    }
    template <class Vorlage>
    Vorlage vorlage()
    {
        Vorlage made(context);
        made.vorlagetext = u"Nach Genf"_s;
        made.fahrzeug = vehicle;
        made.fahrer = QString(u"Muster"_s);
        made.art = 2;
        made.kmgefahren = 12;
        made.strecke = {{u"8000"_s, u"Zürich"_s, u"Weg"_s}, {}, {{u"4600"_s, u"Olten"_s, u"Gasse"_s, {}}}};
        made.grund = u"Kunde"_s;
        return made;
    }
};

} // namespace

TEST_F(TextAreas, WriteRecordsThatAreReadBackEqual)
{
    createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    const auto anna = cFahrer::GetObject(context, errors, u"Muster"_s);
    anna->geschlecht = u"w"_s;
    anna->pfverwenden = true;
    anna->notizen = u"zwei\nZeilen"_s;
    store(*anna);
    const auto car = cFahrzeug::GetObject(context, errors, vehicle);
    car->reifendruck = 2.4;
    car->leistung = 77;
    car->tuev = QDate(2027, 5, 1);
    store(*car);
    expect(written(u"Fahrzeuge"_s, *car), {{u"Reifendruck"_s, u"2,4"_s},
                                           {u"Gesamtgewicht"_s, u"1600"_s},
                                           {u"Historisch"_s, u"false"_s},
                                           {u"Tuev"_s, u"2027-05-01"_s}});
    auto journey = vorlage<cFahrtVorlage>();
    store(journey);
    auto trip = vorlage<cReiseVorlage>();
    trip.ziellandID = cLand::GetLandID(context, errors, u"Italien"_s);
    store(trip);
    expect(written(u"Reisevorlagen"_s, trip), {{u"ReiseZielLand"_s, u"Italien"_s},
                                               {u"Zwischenziel"_s, u"4600\\Olten\\Gasse\\"_s},
                                               {u"KmGefahren"_s, u"12"_s}});
    cLand country(context);
    country.name = u"Atlantis"_s;
    country.gueltigAb = QDate(2020, 1, 2);
    store(country);
    expect(written(u"Länder"_s, country),
           {{u"GueltigAb"_s, u"02.01.2020"_s}, {u"GueltigBis"_s, QString()}, {u"Status"_s, u"1"_s}});
    cPauschale rate = cPauschale::GetList(context, errors).front();
    rate.pauschaleSatz.add({2027, 1, 1}, 1250);
    store(rate);

    const std::pair<QString, const cDatabaseTable &> records[] = {
        {u"Fahrer"_s, *anna},       {u"Fahrzeuge"_s, *car}, {u"Fahrtvorlagen"_s, journey},
        {u"Reisevorlagen"_s, trip}, {u"Länder"_s, country}, {u"Pauschalen"_s, rate},
    };
    for (const auto &[bereich, record] : records) {
        SCOPED_TRACE(bereich.toStdString());
        const TextArea &area = *textArea(bereich);
        const auto read = area.create(context);
        for (const auto &[field, text] : written(bereich, record))
            EXPECT_EQ(readText(area, *read, field, text.toString()), QString());
        for (const QString &numbered :
             {u"Fahrzeug_id"_s, u"Land_id"_s, u"ILand_id"_s, u"ALand_id"_s, u"System"_s})
            if (bereich != u"Fahrtvorlagen" && bereich != u"Reisevorlagen")
                read->setValue(numbered, record.value(numbered)); // follow when it is saved
        EXPECT_EQ(read->differences(record), QStringList());
    }
}

// What is gone here might be somebody else where the line is read.
TEST_F(TextAreas, NameOnlyWhatThereIs)
{
    createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    auto journey = vorlage<cFahrtVorlage>();
    store(journey);
    const Dictionary names{{u"Fahrzeug_id"_s, QString::number(vehicle)}, {u"PersNr_id"_s, u"Muster"_s}};
    expect(written(u"Fahrtvorlagen"_s, journey), names);
    execute(u"DELETE FROM FAHRZEUG"_s);
    execute(u"DELETE FROM FAHRER"_s);
    firmsChanged();
    expect(written(u"Fahrtvorlagen"_s, journey), {{u"Fahrzeug_id"_s, {}}, {u"PersNr_id"_s, {}}});
    const auto read = textArea(u"Fahrtvorlagen")->create(context);
    for (const auto &[field, text] : names)
        EXPECT_EQ(readText(*textArea(u"Fahrtvorlagen"), *read, field, text.toString()), QString());
    EXPECT_FALSE(static_cast<cFahrtVorlage &>(*read).fahrzeug.isSet());
}

TEST_F(TextAreas, SayWhatCantBeRead)
{
    createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    const struct {
        QString bereich, field, text;
        Decimals decimals;
        QVariant value; // of the column; a text that can't be read leaves it as it was
        QString reason = {};
        QString column = {};
    } cases[] = {
        {u"Fahrzeuge"_s, u"Reifendruck"_s, u"1,234.5"_s, Decimals::Point, 1234.5},
        {u"Fahrzeuge"_s, u"Reifendruck"_s, u"1.234"_s, Decimals::Point, 1.234},
        {u"Fahrzeuge"_s, u"Reifendruck"_s, u"1.234"_s, Decimals::Comma, 1234.0},
        {u"Fahrzeuge"_s, u"Reifendruck"_s, u"1.234,5"_s, Decimals::AsTheUser, 1234.5},
        {u"Fahrzeuge"_s, u"Reifendruck"_s, u""_s, Decimals::Point, 0.0},
        {u"Fahrzeuge"_s, u"Reifendruck"_s, u"viel"_s, Decimals::Point, 0.0, u"'viel' ist keine Zahl!"_s},
        {u"Fahrzeuge"_s, u"tuev"_s, u"1.5.27"_s, Decimals::Point, QDate(2027, 5, 1)},
        {u"Fahrzeuge"_s, u"Tuev"_s, u"31.02.2027"_s, Decimals::Point, QDate(),
         u"'31.02.2027' ist kein Datum!"_s},
        {u"Fahrzeuge"_s, u"Historisch"_s, u"JA"_s, Decimals::Point, true},
        {u"Fahrzeuge"_s, u"Historisch"_s, u"alt"_s, Decimals::Point, false,
         u"'alt' ist weder Ja noch Nein!"_s},
        {u"Belege"_s, u"Betrag"_s, u"0.29"_s, Decimals::Point, 29.0},
        {u"Belege"_s, u"Betrag"_s, u"12,50"_s, Decimals::Point, 1250.0}, // entered by the user
        {u"Pauschalen"_s, u"Satz"_s, u"hoch"_s, Decimals::Point, u""_s, u"'hoch' ist ungültig!"_s},
        {u"Fahrten"_s, u"Art"_s, u"Privatfahrt"_s, Decimals::Point, 1},
        {u"Länder"_s, u"Firma_id"_s, u"4711"_s, Decimals::Point, QVariant(),
         u"Die angegebene Firmen-ID entspricht nicht der aktuellen Firma"_s},
        {u"Länder"_s, u"Firma_id"_s, u""_s, Decimals::Point, QVariant()},
    };
    for (const auto &one : cases) {
        SCOPED_TRACE((one.field + u' ' + one.text).toStdString());
        const TextArea &area = *textArea(one.bereich);
        const auto record = area.create(context);
        EXPECT_EQ(readText(area, *record, one.field, one.text, one.decimals), one.reason);
        EXPECT_EQ(record->value(one.field), one.value);
        EXPECT_EQ(record->firma_id, context.GetFirmaID());
    }
}

TEST_F(TextAreas, OfferTheirFieldsInTheOrderOfEachDirection)
{
    const auto names = [](const QString &bereich, TextDirection direction) {
        QStringList names;
        for (const TextFieldName &field : textArea(bereich)->fields(direction))
            names << field.name;
        return names;
    };
    EXPECT_EQ(names(u"Fahrer"_s, TextDirection::Written).indexOf(u"Gruppe"_s), 1);
    EXPECT_EQ(names(u"Fahrer"_s, TextDirection::Read).indexOf(u"Gruppe"_s), 21);
    EXPECT_EQ(names(u"Fahrten"_s, TextDirection::Read).mid(21, 4),
              (QStringList{u"ZwZielPlz"_s, u"ZwZielOrt"_s, u"ZwZielStrasse"_s, u"Zwischenziele"_s}));
    const QList<qsizetype> readable{0, 28, 29, 19, 15, 16, 7, 18, 10},
        written{17, 25, 29, 19, 15, 16, 7, 18, 9};
    for (qsizetype i = 0; i < readable.size(); ++i) {
        EXPECT_EQ(qsizetype(textAreas()[i].toRead.size()), readable[i]);
        EXPECT_EQ(qsizetype(textAreas()[i].toWrite.size()), written[i]);
    }
    setEdition(Edition::Zephon);
    EXPECT_FALSE(names(u"Fahrzeuge"_s, TextDirection::Read).contains(u"Typengenehmigung"_s));
    EXPECT_TRUE(names(u"Fahrzeuge"_s, TextDirection::Written).contains(u"Typengenehmigung"_s));
}
