#include "core/json.h"
#include "core/log.h"
#include "core/transferrecords.h"
#include "core/treelist.h"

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
        {u"null"_s, QMetaType::UnknownType}, {u"true"_s, QMetaType::Bool},
        {u"2147483647"_s, QMetaType::Int},   {u"-2147483649"_s, QMetaType::LongLong},
        {u"1.0"_s, QMetaType::Double},       {u"-0.1"_s, QMetaType::Double},
        {u"100000.0"_s, QMetaType::Double},  {u"1e+22"_s, QMetaType::Double},
        {u"\"\""_s, QMetaType::QString},     {u"\"ä€\\\"\\\\\\n\\u0001\""_s, QMetaType::QString},
        {u"[]"_s, QMetaType::QVariantList},  {u"[1,[2.5,{}],null]"_s, QMetaType::QVariantList},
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
    const Dictionary json = log.Serialize2JSON();
    EXPECT_EQ(json.size(), 5);
    EXPECT_EQ(json.text(u"JSON_KLASSENNAME"_s), u"cTransferLog"_s);

    cTransferLog copy;
    EXPECT_NE(copy.uuid, log.uuid);
    ASSERT_TRUE(copy.LoadFromJSON(*objectFromJson(toJson(QVariant::fromValue(json)))));
    EXPECT_EQ(copy.Serialize2JSON(), json);

    ASSERT_TRUE(copy.LoadFromJSON({{u"json_klassenname"_s, u"CTRANSFERLOG"_s},
                                   {u"STATUS"_s, 205},
                                   {u"msgText"_s, u"BELEG \"7\""_s}, // the same but for its letter case
                                   {u"uuid"_s, QVariant()},
                                   {u"fremd"_s, 1}}));
    EXPECT_EQ(copy.status, u"205"_s);
    EXPECT_EQ(copy.msgText, log.msgText);
    EXPECT_EQ(copy.uuid, log.uuid);
    EXPECT_FALSE(copy.LoadFromJSON(cTransferBuchung().Serialize2JSON()));
    EXPECT_FALSE(copy.LoadFromJSON({{u"status"_s, u"200"_s}}));
    EXPECT_EQ(copy.status, u"205"_s);
}

TEST(Transfer, ABookingIsSentWithoutItsStatus)
{
    cTransferBuchung booking;
    booking.status = u"200"_s;
    booking.betragFW = u"12.50"_s;
    const Dictionary json = booking.Serialize2JSON();
    EXPECT_EQ(json.size(), 25);
    EXPECT_EQ(json.value(u"status"_s), QVariant(QString()));
    EXPECT_EQ(json.text(u"betragFW"_s), u"12.50"_s);
    EXPECT_EQ(json.text(u"uuid"_s), booking.uuid);
}

TEST(Transfer, FirmsThatDoNotLoadAreLeftOut)
{
    cTransferFirma firms;
    EXPECT_EQ(toJson(firms.Serialize2JSON().value(u"firma"_s)), u"{}"_s);

    const QString answer = u"{\"JSON_KLASSENNAME\":\"cTransferFirma\",\"uuid\":\"u\",\"firma\":["
                           u"{\"JSON_KLASSENNAME\":\"cFirmenListe\",\"rowid\":5.0,\"name\":\"Muster AG\"},"
                           u"{\"JSON_KLASSENNAME\":\"cTransferLog\"}, 7,"
                           u"{\"JSON_KLASSENNAME\":\"cFirmenListe\",\"name\":\"Zweite\",\"farbe\":{}}]}"_s;
    const Dictionary json = *objectFromJson(answer);
    ASSERT_TRUE(firms.LoadFromJSON(json));
    EXPECT_EQ(firms.uuid, u"u"_s);
    EXPECT_TRUE(firms.firma.isEmpty());
    EXPECT_EQ(
        diagnosticLines().last(),
        u"cJSONObjectFactory_CreateArrayFromJSONItem Eine Array mit dem Namen cFirmenListe() wurde nicht "
        "erzeugt."_s);

    firms.firma = cTransferFirma::CreateJSONArray(json.value(u"firma"_s).toList());
    ASSERT_EQ(firms.firma.size(), 2);
    EXPECT_EQ(firms.firma[0].rowid, 5);
    EXPECT_EQ(firms.firma[1].name, u"Zweite"_s);

    firms.firma[0].geArt = 2;
    const QVariantList sent = firms.Serialize2JSON().value(u"firma"_s).toList();
    ASSERT_EQ(sent.size(), 2);
    EXPECT_EQ(sent[0].value<Dictionary>().text(u"name"_s), u"Muster AG"_s);
    EXPECT_EQ(sent[0].value<Dictionary>().value(u"geArt"_s), 0);
}

namespace {

struct Anything : iQJTransferJSON {
    explicit Anything(const TransferForm &form) : form(form) {}
    const TransferForm &form;

    bool flag = false;
    int number = 0;
    double amount = 0;
    float single = 0;
    QDate day;
    QStringList texts;
    QList<int> numbers;
    QList<double> amounts;

    const TransferForm &transferForm() const override { return form; }
    const Properties &properties() const override
    {
        using A = Anything;
        static const Properties all{property<&A::flag>("flag"),       property<&A::number>("number"),
                                    property<&A::amount>("amount"),   property<&A::single>("single"),
                                    property<&A::day>("day"),         property<&A::texts>("texts"),
                                    property<&A::numbers>("numbers"), property<&A::amounts>("amounts")};
        return all;
    }
};

} // namespace

TEST(Transfer, NumbersTooLargeForAMemberAreTheLargest)
{
    cFirmenListe firm;
    ASSERT_TRUE(firm.LoadFromJSON(*objectFromJson(
        u"{\"JSON_KLASSENNAME\":\"cFirmenListe\",\"rowid\":1e300,\"geArt\":-1e10,\"kontenplanID\":2.9}"_s)));
    EXPECT_EQ(firm.rowid, std::numeric_limits<RowId>::max());
    EXPECT_EQ(firm.geArt, -std::numeric_limits<int>::max());
    EXPECT_EQ(firm.kontenplanID, 2);
}

TEST(Transfer, TheFormsDifferInListsAndRareKinds)
{
    const QString json =
        u"{\"flag\":\"wahr\",\"number\":7,\"amount\":1.5,\"single\":0.5,\"day\":\"2024-04-15\","
        "\"texts\":[\"a\",\"b\"],\"numbers\":[1,2.0],\"amounts\":[1.5]}"_s;
    const struct {
        const TransferForm &form;
        float single;
        qsizetype unpacked;
        QString written;
    } cases[] = {
        {cTransferLog().transferForm(), 0.5F, 1, u"\"texts\":{},\"numbers\":{},\"amounts\":{}"_s},
        {cTreeList().transferForm(), 0, 2, u"\"texts\":[\"a\",\"b\"],\"numbers\":[1,2],\"amounts\":[1.5]"_s},
    };
    for (const auto &[form, single, unpacked, written] : cases) {
        Anything object(form);
        Dictionary members = *objectFromJson(json);
        members.set(u"JSON_KLASSENNAME"_s, object.className());
        ASSERT_TRUE(object.LoadFromJSON(members));
        EXPECT_TRUE(object.flag && object.number == 7 && object.amount == 1.5);
        EXPECT_EQ(object.single, single);
        EXPECT_EQ(object.day, QDate(2024, 4, 15));
        EXPECT_EQ(object.texts, (QStringList{u"a"_s, u"b"_s}));
        EXPECT_TRUE(toJson(QVariant::fromValue(object.Serialize2JSON()))
                        .endsWith(u"\"flag\":true,\"number\":7,\"amount\":1.5,"_s + written + u'}'));

        members.set(u"texts"_s, mString::ArrayToCLOB({u"x"_s}));
        ASSERT_TRUE(object.LoadFromJSON(members));
        EXPECT_EQ(object.texts.size(), unpacked);
    }
}
