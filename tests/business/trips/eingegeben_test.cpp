#include "business/journeys/fahrt.h"
#include "trips.h"

using testing::IsEmpty;

namespace {

struct Entered : Trips {
    // Something in each field that is still empty.
    template <class Record>
    void fillTheRest(Record &record)
    {
        int number = 0;
        for (const Field &field : record.fields().fields) {
            const QVariant value = field.get(record);
            ++number;
            if (value.typeId() == QMetaType::QString && value.toString().isEmpty())
                field.set(record, QString::fromLatin1(field.column));
            else if (value.typeId() == QMetaType::QDate && !value.toDate().isValid())
                field.set(record, first.addDays(number));
            else if (value.typeId() == QMetaType::QDateTime && !value.toDateTime().isValid())
                field.set(record, mDateTime::moment(first, {number % 24, 30}));
            else if (value.typeId() == QMetaType::Bool)
                field.set(record, !value.toBool());
            else if (value.canConvert<double>() && value.toDouble() == 0)
                field.set(record, number);
        }
    }
    // The columns of a table that hold nothing in one of the rows.
    QStringList emptyColumns(const QString &table)
    {
        QStringList empty;
        for (const auto &column : context.GetDB().select(u"PRAGMA table_info(%1)"_s.arg(table))) {
            const QString name = column.value(1).toString();
            if (!selected(u"SELECT 1 FROM %1 WHERE %2 IS NULL"_s.arg(table, name)).isEmpty())
                empty << name;
        }
        return empty;
    }
    template <class Record>
    void comesBack(Record &record)
    {
        fillTheRest(record);
        ASSERT_TRUE(record.Save(errors, false)) << said();
        Record found(context);
        ASSERT_TRUE(found.Load(record.GetRowID(), errors)) << said();
        EXPECT_THAT(found.differences(record), IsEmpty());
        EXPECT_THAT(emptyColumns(record.GetTableName()), IsEmpty());
    }
};

} // namespace

TEST_F(Entered, NothingIsLost)
{
    execute(u"DELETE FROM FAHRER"_s);
    cFahrer driver(context);
    driver.firma_id = 1;
    comesBack(driver);

    cFahrt journey(context);
    journey.firma_id = 1;
    journey.fahrzeug = 7;
    comesBack(journey);

    cReise trip = complete(u"R-7"_s);
    cVorschuss::Seite received{first, 10000, 9000, u"EUR"_s, 0.9, 1},
        returned{first, 2000, 1800, u"USD"_s, 1.1, 1};
    trip.vorschuss = {{.erhalten = received, .zurueck = returned, .notiz = u"bar"_s}};
    cTagespauschale &day = trip.tagespauschalen[0];
    day.abwesenheit = 2;
    day.verpflegung = u"FA"_s;
    day.kuerzungPauschal = false;
    day.vPauschale = day.uePauschale = day.uePrivat = true;
    day.vLand = u"Italien"_s;
    day.ueLand = u"Frankreich"_s;
    day.grenzeHin = mDateTime::moment(first, {9, 5});
    day.grenzeZurueck = mDateTime::moment(first, {17, 10});
    trip.reisefahrten = {{.fahrt_id = journey.fahrt_id, .fahrzeug_id = 7}};
    fillTheRest(receipt(trip, u"Taxi"_s, 2500, first));
    comesBack(trip);

    const cReise found = stored(trip);
    EXPECT_EQ(found.vorschuss.at(0).erhalten, received);
    EXPECT_EQ(found.vorschuss.at(0).zurueck, returned);
    EXPECT_EQ(found.vorschuss.at(0).notiz, u"bar");
    const cTagespauschale &loaded = found.tagespauschalen.at(0);
    EXPECT_EQ(std::tie(loaded.verpflegung, loaded.kuerzungPauschal, loaded.vPauschale, loaded.uePauschale,
                       loaded.uePrivat, loaded.vLand, loaded.ueLand, loaded.grenzeHin, loaded.grenzeZurueck),
              std::tie(day.verpflegung, day.kuerzungPauschal, day.vPauschale, day.uePauschale, day.uePrivat,
                       day.vLand, day.ueLand, day.grenzeHin, day.grenzeZurueck));
    EXPECT_THAT(found.belege.at(0)->differences(*trip.belege[0]), IsEmpty());
    for (const QString &table : {u"TAGESPAUSCHALE"_s, u"VORSCHUSS"_s, u"BELEG"_s})
        EXPECT_THAT(emptyColumns(table), IsEmpty()) << table.toStdString();
}
