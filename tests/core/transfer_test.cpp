#include "core/transferrecords.h"

#include <gmock/gmock.h>
#include <limits>

static QString roundTrip(const QString &json)
{
    const auto value = fromJson(json);
    return value ? toJson(*value) : u"falsch"_s;
}

TEST(Json, KeepsEveryKindOfValue)
{
    const struct {
        QString text;
        int type;
    } cases[] = {
        {u"null"_s, QMetaType::UnknownType},
        {u"true"_s, QMetaType::Bool},
        {u"2147483647"_s, QMetaType::Int},
        {u"-2147483649"_s, QMetaType::LongLong},
        {u"1.0"_s, QMetaType::Double},
        {u"-0.1"_s, QMetaType::Double},
        {u"1e+22"_s, QMetaType::Double},
        {u"\"\""_s, QMetaType::QString},
        {u"\"ä€\\\"\\\\\\n\\u0001\""_s, QMetaType::QString},
        {u"[]"_s, QMetaType::QVariantList},
        {u"[1,[2.5,{}],null]"_s, QMetaType::QVariantList},
    };
    for (const auto &[text, type] : cases) {
        ASSERT_TRUE(fromJson(text)) << text.toStdString();
        EXPECT_EQ(fromJson(text)->typeId(), type) << text.toStdString();
        EXPECT_EQ(roundTrip(text), text);
    }
    EXPECT_EQ(roundTrip(u" { \"b\" : 1 ,\n\"a\" : [ \"\\u00e4\\/\" ] } "_s), u"{\"b\":1,\"a\":[\"ä/\"]}"_s);
    EXPECT_EQ(toJson(std::numeric_limits<double>::infinity()), u"null"_s);
}

TEST(Json, RefusesWhatIsNoJson)
{
    for (const QString &text : {u""_s, u"{"_s, u"{\"a\"}"_s, u"{\"a\":}"_s, u"[1,]"_s, u"[1 2]"_s, u"\"a"_s,
                                u"\"\\u12\""_s, u"\"\\"_s, u"tru"_s, u"1 2"_s, u"-"_s, QString(100000, u'[')})
        EXPECT_FALSE(fromJson(text)) << text.left(20).toStdString();
    EXPECT_FALSE(objectFromJson(u"[]"));
}

TEST(Transfer, RecordsComeBackByName)
{
    cTransferLog log;
    log.msgText = u"Beleg \"7\""_s;
    log.status = u"200"_s;
    const Dictionary json = Serialize2JSON(log);
    EXPECT_EQ(json.size(), 5);
    EXPECT_EQ(json.text(u"JSON_KLASSENNAME"_s), u"cTransferLog"_s);

    cTransferLog copy;
    EXPECT_NE(copy.uuid, log.uuid);
    ASSERT_TRUE(LoadFromJSON(copy, *objectFromJson(toJson(QVariant::fromValue(json)))));
    EXPECT_EQ(Serialize2JSON(copy), json);

    ASSERT_TRUE(LoadFromJSON(copy, {{u"json_klassenname"_s, u"CTRANSFERLOG"_s},
                                    {u"STATUS"_s, 205},
                                    {u"msgText"_s, QVariant()},
                                    {u"fremd"_s, 1}}));
    EXPECT_EQ(copy.status, u"205"_s);
    EXPECT_EQ(copy.msgText, log.msgText);
    EXPECT_FALSE(LoadFromJSON(copy, Serialize2JSON(cTransferBuchung())));
    EXPECT_FALSE(LoadFromJSON(copy, {{u"status"_s, u"200"_s}}));
    EXPECT_EQ(copy.status, u"205"_s);
}

TEST(Transfer, ABookingIsSentWithoutItsStatus)
{
    cTransferBuchung booking;
    booking.status = u"200"_s;
    booking.betragFW = u"12.50"_s;
    const Dictionary json = Serialize2JSON(booking);
    EXPECT_EQ(json.size(), 25);
    EXPECT_EQ(json.value(u"status"_s), QVariant(QString()));
    EXPECT_EQ(json.text(u"betragFW"_s), u"12.50"_s);
}

TEST(Transfer, FirmsThatDoNotLoadAreLeftOut)
{
    EXPECT_EQ(toJson(Serialize2JSON(cTransferFirma()).value(u"firma"_s)), u"{}"_s);

    const QString answer = u"{\"JSON_KLASSENNAME\":\"cTransferFirma\",\"uuid\":\"u\",\"firma\":["
                           u"{\"JSON_KLASSENNAME\":\"cFirmenListe\",\"rowid\":5.0,\"name\":\"Muster AG\"},"
                           u"{\"JSON_KLASSENNAME\":\"cTransferLog\"}, 7,"
                           u"{\"JSON_KLASSENNAME\":\"cFirmenListe\",\"name\":\"Zweite\",\"farbe\":{}}]}"_s;
    cTransferFirma firms;
    ASSERT_TRUE(LoadFromJSON(firms, *objectFromJson(answer)));
    ASSERT_EQ(firms.firma.size(), 2);
    EXPECT_EQ(firms.firma[0].rowid, 5);
    EXPECT_EQ(firms.firma[1].name, u"Zweite"_s);
    EXPECT_EQ(firms.uuid, u"u"_s);

    firms.firma[0].geArt = 2;
    const Dictionary sent = Serialize2JSON(firms).value(u"firma"_s).toList().first().value<Dictionary>();
    EXPECT_EQ(sent.text(u"name"_s), u"Muster AG"_s);
    EXPECT_EQ(sent.value(u"geArt"_s), 0);
}
