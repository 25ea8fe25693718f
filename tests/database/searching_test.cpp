#include "database/database.h"
#include "database/searching.h"

#include <gmock/gmock.h>

TEST(Like, KnowsTheCaseOfEveryLetter)
{
    struct {
        const char16_t *text, *pattern;
        bool matches;
    } const cases[] = {
        {u"Ägypten", u"%ägy%", true},
        {u"Überführung", u"%ÜBERFÜHR%", true},
        {u"Ägypten", u"%agy%", false},
        {u"Zürich Nord", u"%zurich%", false},
        {u"Zürich Nord", u"z_rich%", true},
        {u"Zürich", u"zürich", true},
        {u"Zürich", u"zürich_", false},
        {u"Zürich", u"z%r%h", true},
        {u"aab aac", u"%aac", true},
        {u"aab aac", u"%%b%%", true},
        {u"ab@", u"%`", false},
        {u"100 €", u"%€", true},
        {u"100 €", u"%¬%", false},
        {u"🚗 Wagen", u"_ WAGEN", true},
        {u"", u"%", true},
        {u"", u"_", false},
        {u"a", u"", false},
    };
    ErrorList errors;
    const auto database = Database::open(u":memory:"_s, {}, Database::Create, errors);
    for (const auto &[text, pattern, matches] : cases) {
        const QVariantList values{QString::fromUtf16(text), QString::fromUtf16(pattern)};
        EXPECT_EQ(database->select(u"SELECT ? LIKE ? found"_s, values).first().flag(u"found"_s), matches)
            << values[0].toString().toStdString() << " LIKE " << values[1].toString().toStdString();
    }
    const Rows others =
        database->select(u"SELECT 4140 LIKE '41%' a, NULL LIKE '%' b, 'a%' LIKE 'a\\%' ESCAPE '\\' c"_s);
    EXPECT_TRUE(others.first().flag(u"a"_s));
    EXPECT_TRUE(others.first().value(u"b"_s).isNull());
    EXPECT_TRUE(others.first().flag(u"c"_s));
}

TEST(Sorting, PutsUmlautsBesideTheirLetters)
{
    ErrorList errors;
    const auto database = Database::open(u":memory:"_s, {}, Database::Create, errors);
    const QStringList sorted{u""_s,     u"Élan"_s, u"elf"_s,    u"Maß"_s,    u"Mast"_s, u"Ötiker"_s,
                             u"Otto"_s, u"Zug"_s,  u"zürich"_s, u"Zuzwil"_s, u"🚗"_s};
    QStringList values;
    for (qsizetype place = sorted.size() - 1; place >= 0; --place)
        values << u"('"_s + sorted[place] + u"')"_s;
    const QString all =
        u"WITH t(name) AS (VALUES "_s + values.join(u',') + u") SELECT name FROM t ORDER BY "_s;
    EXPECT_EQ(database->select(all + u"name COLLATE GERMAN"_s).texts(), sorted);
}

// On a server that knows neither GERMAN nor more than A to Z.
TEST(Searching, FindsTheSameWithPlainLetters)
{
    ErrorList errors;
    const auto database = Database::open(u":memory:"_s, {}, Database::Create, errors);
    ASSERT_TRUE(database->execute(u"CREATE TABLE T(name)"_s) &&
                database->execute(u"INSERT INTO T VALUES ('Zug'), ('zürich'), ('Zuzwil'), ('Ägypten')"_s));
    const std::pair<QString, QVariantList> cases[] = {
        {u"SELECT name FROM T ORDER BY name COLLATE GERMAN DESC"_s, {}},
        {u"SELECT name FROM T WHERE name = ? COLLATE GERMAN"_s, {u"ZÜRICH"_s}},
        {u"SELECT name FROM T WHERE name LIKE ? OR T.name LIKE ?"_s, {u"%ÄGYPT%"_s, u"ZÜR%"_s}},
        {u"SELECT name FROM T WHERE name NOT LIKE ?1 AND IFNULL(name, '') LIKE ?2"_s, {u"zür%"_s, u"z%"_s}},
    };
    for (const auto &[sql, values] : cases) {
        const QString plain = withPlainLetters(sql);
        EXPECT_FALSE(plain.contains(u"GERMAN"));
        EXPECT_EQ(database->select(plain, values).texts(), database->select(sql, values).texts());
    }
}
