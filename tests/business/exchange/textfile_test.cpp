#include "business/exchange/textfile.h"

#include "business/exchange/export.h"
#include "testdatabase.h"

#include <QBuffer>

using Definition = cTextDefinition;

namespace {

struct TextFiles : BusinessDatabase {
    cExport definition{context};
    QStringList missing;

    QByteArray written(const QStringList &texts)
    {
        QBuffer buffer;
        EXPECT_TRUE(buffer.open(QIODevice::WriteOnly));
        TextFile file(definition, buffer);
        file.add(texts);
        missing = file.missing();
        EXPECT_TRUE(file.isComplete());
        return buffer.data();
    }
};

} // namespace

TEST_F(TextFiles, KeepEachRecordOnItsLineAndEachTextInItsColumn)
{
    const QStringList texts{u"12,50"_s, u""_s, u"a;\"b\"\tc'"_s, u"Zeile\r\nnoch eine\neine\u2028dritte"_s};
    const struct {
        int separator, end, quote;
        QByteArray expected;
        QString bereich = u"Fahrten"_s;
    } files[] = {
        {Definition::Tabulator, Definition::CR, Definition::Ohne,
         "12,50\t\ta;\"b\" c'\tZeile noch eine eine dritte\r"},
        {Definition::Komma, Definition::LF, Definition::Ohne,
         "\"12,50\",,a;\"b\" c',Zeile noch eine eine dritte\n"},
        {Definition::Semikolon, Definition::CRLF, Definition::Doppelt,
         "\"12,50\";\"\";\"a;\"\"b\"\"\tc'\";\"Zeile\r\nnoch eine\neine\u2028dritte\"\r\n"},
        {Definition::Semikolon, Definition::CRLF, Definition::Einfach,
         "'12,50';'';'a;\"b\"\tc''';'Zeile\r\nnoch eine\neine\u2028dritte'\r\n"},
        {Definition::Semikolon, Definition::CRLF, Definition::Einfach,
         "'12,50';'';'a;\"b\" c''';'Zeile noch eine eine dritte'\r\n", u"Buchungen"_s},
    };
    for (const auto &file : files) {
        definition.sepFeld = file.separator;
        definition.sepSatz = file.end;
        definition.quoteText = file.quote;
        definition.bereich = file.bereich;
        EXPECT_EQ(written(texts), file.expected);
    }
}

TEST_F(TextFiles, SayWhichLettersTheyLack)
{
    const QString text = u"Zu\u0308rich Łódź 5 €?"_s; // an umlaut of two characters
    const struct {
        int encoding;
        QByteArray expected;
        QStringList missing;
    } files[] = {
        {mString::MacRoman,
         "Z\x9Frich ?\x97"
         "d? 5 \xDB?\r",
         {u"Ł"_s, u"ź"_s}},
        {mString::IsoLatin1,
         "Z\xFCrich ?\xF3"
         "d? 5 \x80?\r",
         {u"Ł"_s, u"ź"_s}},
        {mString::Utf8, u"Zürich Łódź 5 €?\r"_s.toUtf8(), {}},
    };
    definition.sepSatz = Definition::CR;
    for (const auto &file : files) {
        definition.plattform = file.encoding;
        EXPECT_EQ(written({text}), file.expected);
        EXPECT_EQ(missing, file.missing);
    }
}
