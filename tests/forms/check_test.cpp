/*
 * Checks what is reported for form scripts, each error as a line number and a message. FormCheck
 * puts a script into the form and checks it with the first set of data, while the database tests
 * first store what a script refers to by name and then also run whole jobs. Line numbers count
 * from 0, so where a script is put together from pieces, the expected number depends on the line
 * breaks in all pieces before it. Names are looked up in the data if there is any; without data
 * they are accepted as fields.
 */
#include "formtest.h"
#include "testdatabase.h"

#include "business/firm/waehrung.h"
#include "business/masterdata/media.h"

using testing::ElementsAre;
using testing::IsEmpty;

struct FormCheck : FormTest {
    QStringList checked(const QString &script)
    {
        form.source = script;
        return said(check(form, data[0]));
    }
};

TEST_F(FormCheck, AreasStandInOrder)
{
    const std::pair<QString, QString> cases[] = {
        {u"SetArea(100)"_s, u"1: Invalid area declaration, '#Begin...' expected!"_s},
        {u"#BeginDocument ' the margins\n#BeginHeader 1"_s,
         u"2: Invalid area declaration, '#Begin...' expect no parameters!"_s},
        {u"#BeginHeader\n#BeginHeader"_s, u"2: Cannot declare an existing Header again!"_s},
        {u"#BeginTableRow"_s, u"1: Invalid table declaration, '#BeginTableHeader' expected!"_s},
        {u"#BeginTableHeader\n#BeginTableBreak\n#BeginTableRow"_s,
         u"3: Cannot declare a TableRow after TableBreak!"_s},
        {u"#BeginTableHeader\n#BeginTableRow\n#BeginTableRow"_s,
         u"3: Cannot declare an existing TableRow again!!"_s},
        {u"#BeginTableHeader\n#BeginGraphicsText"_s, u"2: Cannot declare a GraphicsText within a Table!"_s},
        {u"#BeginTableHeader\n#BeginTableHeader"_s, u"2: Cannot declare a Table within another Table!"_s},
        {u"#BeginTableHeader\n#BeginPage"_s, u"1: Invalid table declaration, '#BeginTableFooter' missing!"_s},
        {u"#BeginTableHeader\n#BeginTableFooter"_s,
         u"0: Runtime error: Incomplete document declaration, '#BeginDocument...' expected!"_s},
        {u"#BeginDocument\nDrawCircle(1)"_s, u"2: There is no Command with this Name!"_s},
    };
    // The leading line break gives the first line of a script the number 1. Two errors are not
    // reported where they show up: a table without a footer is charged to its #BeginTableHeader,
    // and a missing #BeginDocument, which has no line, to 0.
    for (const auto &[script, error] : cases)
        EXPECT_THAT(checked(u"\n"_s + script), ElementsAre(error));
}

static const QString numbers = uR"(#BeginDocument
SetDocument(100, 100, 100, 100)
#BeginTableHeader
SetCurrentTable("Zahlen")
#BeginTableRow
DrawText(NumToText(Zahl * 2), 0, 0, 500, 100)
#BeginTableFooter
DrawText(Titel, 0, 0, 500, 100)
)"_s;

TEST_F(FormCheck, ATableThatTheDocumentLacksMayHaveAnyField)
{
    setNumbers(2);
    const QString lacking =
        QString(numbers).replace(u"SetCurrentTable(\"Zahlen\")"_s,
                                 u"ExitTable(NOT HasTable(\"Worte\"))\nSetCurrentTable(\"Worte\")"_s);
    const QString other = u"#BeginTableHeader\nSetCurrentTable(\"Zahlen\")\n#BeginTableRow\n"
                          "DrawLine(Zahl2, 0, 0, 0)\n#BeginTableFooter"_s;
    // The data has no table Worte, so nothing is known about its fields and Zahl is accepted.
    EXPECT_THAT(checked(QString(lacking).replace(u"Titel"_s, u"\"\""_s)), IsEmpty());
    // Both DrawText calls lose an argument and one error comes back: calls are still checked for
    // their form in a table that would be left out.
    EXPECT_THAT(checked(QString(lacking).replace(u", 0, 0, 500"_s, u", 0, 500"_s)), testing::SizeIs(1));
    EXPECT_THAT(checked(lacking + other), ElementsAre(u"12: Unknown element 'Zahl2'!"_s));
}

TEST_F(FormCheck, EveryAreaIsRunWithTheFirstRow)
{
    setNumbers(2);
    data[0].SetDocumentValue(u"Titel"_s, u"Zahlen"_s);
    EXPECT_THAT(checked(numbers), IsEmpty());
    EXPECT_THAT(checked(QString(numbers).replace(u"Titel"_s, u"Zahl2"_s)),
                ElementsAre(u"7: Unknown element 'Zahl2'!"_s));
    // Without an ExitTable in front, selecting a missing table is an error in itself.
    EXPECT_THAT(checked(QString(numbers).replace(u"Zahlen"_s, u"Worte"_s)),
                ElementsAre(u"3: Runtime error: Table 'Worte' does not exist!"_s));
    EXPECT_THAT(checked(QString(numbers).replace(u"* 2"_s, u"+ \"\""_s)),
                ElementsAre(u"5: Wrong data type, 2 x number or 2 x text expected!"_s));
}

TEST_F(FormCheck, WithoutDataAnyNameIsAField)
{
    // A field of unknown type fits wherever it is used, Betrag as a number, Privat as a condition
    // and Name as a text. SetTextSize(Betrag) passes too, so the unknown value is not treated as
    // 0, which would be refused.
    EXPECT_THAT(checked(numbers + uR"(
        dim Summe as number = Betrag / 2
        if(Betrag > 5 AND NOT Privat)
            set Summe to Summe + Betrag
            SetTextSize(Betrag)
            DrawText(Left(Name, 3) + Format(Summe, "0.00"), 0, 0, 500, 100)
        endif)"_s),
                IsEmpty());
    // Left() gives a text whatever Name is, so the type is known here and does not fit.
    EXPECT_THAT(checked(numbers + u"SetTextSize(Left(Name, 3))"_s),
                ElementsAre(u"8: number expected, but get text!"_s));
    for (const QString &condition : {u"Privat"_s, u"HasField(\"Privat\")"_s, u"HasTable(\"Privat\")"_s}) {
        const QString branches = numbers + u"if(%1)\nSetArea(10)\nelse\nSetArea(20)\n%2endif"_s;
        EXPECT_THAT(checked(branches.arg(condition, QString())), IsEmpty());
        EXPECT_THAT(checked(branches.arg(condition, u"SetTextSize(0)\n"_s)),
                    ElementsAre(u"12: Runtime error: TextSize is not valid (values > 0 are supported)!"_s));
    }
}

TEST_F(FormCheck, WhatWouldNotEndOrFitIsFound)
{
    const QString page = u"#BeginDocument\nSetDocument(100, 100, 100, 100)\n#BeginHeader\nSetArea(500)\n"_s;
    // Margins of 100 above and below and a header of 500 leave 2970 - 700 = 2270 on an A4 page,
    // measured in tenths of a millimetre. 2270 just fits and 2280 does not; with AREA_AUTOSIZE the
    // given height is no such limit.
    EXPECT_THAT(checked(page + u"#BeginGraphicsText\nSetArea(2270)"_s), IsEmpty());
    EXPECT_THAT(checked(page + u"#BeginGraphicsText\nSetArea(2280)"_s),
                ElementsAre(u"5: Der Bereich 'GraphicsText' ist zu hoch für das aktuelle Seitenlayout!"_s));
    EXPECT_THAT(checked(page + u"#BeginGraphicsText\nSetArea(9000, AREA_AUTOSIZE)"_s), IsEmpty());
    const QString table = page + u"#BeginTableHeader\ndo\nbeep\n%1\nloop\n#BeginTableFooter"_s;
    EXPECT_THAT(checked(table.arg(u"ExitTable(PAGE_NUMBER > 1)"_s)), IsEmpty());
    EXPECT_THAT(checked(table.arg(QString())),
                ElementsAre(u"5: Runtime error: Missing 'exitloop'-Statement!"_s));
}

// Else it would fail on the second page.
TEST_F(FormCheck, WhatRunsAgainDeclaresNothing)
{
    // The message speaks of another variable although b is declared once: a header that runs again
    // would meet its own declaration. a in the document area is accepted.
    EXPECT_THAT(checked(u"#BeginDocument\ndim a as number\n#BeginHeader\ndim b as number"_s),
                ElementsAre(u"3: The Variable 'b' has the same name as another variable!"_s));
}

struct FormsInDatabase : BusinessDatabase {
    cFormularNT form{context};
    // ASSERT_TRUE needs a function that returns void and leaves only this one, so a test continues
    // after a failed save.
    void save(cDatabaseTable &record) { ASSERT_TRUE(record.Save(errors)) << said(); }
};

TEST_F(FormsInDatabase, IncludesPicturesAndCurrenciesAreFoundByName)
{
    cFormularNT shared(context);
    shared.name = u"Gestaltung"_s;
    shared.source = u"SetDocument(100, 100, 100, 100)"_s;
    save(shared);
    cMedia logo(context);
    logo.name = u"Firmenlogo"_s;
    QImage picture(200, 100, QImage::Format_RGB32);
    picture.fill(Qt::blue);
    logo.SetGrafik(picture);
    save(logo);
    cWaehrung franc(context);
    franc.firma_id = 1;
    franc.name = u"Franken"_s;
    franc.isoCode = u"CHF"_s;
    franc.zeichen = u"Fr."_s;
    save(franc);

    form.source = uR"(#BeginDocument
        #include "Gestaltung"
        #BeginHeader
        DrawPicture("Firmenlogo", 0, 0, -1, 254)
        DrawPicture("Firmenlogo", 0, 0)
        DrawText(GetCurrencySymbol("CHF", "?") + GetCurrencySymbol("EUR", "?"), 0, 0, 500, 100))"_s;
    const std::vector<cFormData> data{cFormData(context)};
    const FormResult result = run({.form = form, .data = data, .paper = FormTest::paper(1)});
    EXPECT_THAT(result.errors, IsEmpty());
    // The document area comes first, so the header is at index 1.
    const auto &elements = result.documents.at(0).seiten.at(0).areas.at(1).cmd;
    // The width -1 is derived from the height and the proportions of the picture: 254 * 200 / 100
    // = 508. Without a size, 200 x 100 pixels become 169 x 85, which corresponds to 300 pixels per
    // inch in tenths of a millimetre.
    EXPECT_EQ(elements[0].box.size(), QSize(508, 254));
    EXPECT_EQ(elements[1].box.size(), QSize(169, 85));
    // CHF was saved above with its symbol; EUR was not, so the second argument is printed in its
    // place.
    EXPECT_EQ(FormTest::textOf(result.documents[0].seiten[0]), u"Fr.?");

    form.source = u"#BeginDocument\n#include \"Kopf\""_s;
    EXPECT_THAT(FormTest::said(check(form, data[0])),
                ElementsAre(u"1: Runtime error: Include-Script 'Kopf' does not exist!"_s));
    // Pictures are looked up by their stored name: neither a path ending in that name nor a text
    // with an asterisk finds one.
    for (const QString &name : {u"../Firmenlogo"_s, u"*0"_s}) {
        form.source =
            u"#BeginDocument\nSetDocument(1, 1, 1, 1)\n#BeginHeader\nDrawPicture(\"%1\", 0, 0)"_s.arg(name);
        EXPECT_THAT(FormTest::said(check(form, data[0])),
                    ElementsAre(u"3: Runtime error: Can't load Picture '%1'!"_s.arg(name)));
    }
}

// All documents of a job have the same script, unless a field decides what belongs to it.
TEST_F(BusinessDatabase, EachDocumentIncludesWhatItsDataName)
{
    Session::current().isSystemUser = true;
    const iQueryContext own(1, 0);
    for (const QString &language : {u"Deutsch"_s, u"Italienisch"_s}) {
        cFormularNT part(own);
        part.name = language;
        part.source = u"DrawText(\"%1\", 0, 0, 500, 100)"_s.arg(language);
        ASSERT_TRUE(part.Save(errors)) << said();
    }
    std::vector<cFormData> data(3, cFormData(own));
    data[0].SetDocumentValue(u"Sprache"_s, u"Deutsch"_s);
    data[1].SetDocumentValue(u"Sprache"_s, u"Italienisch"_s);
    data[2].SetDocumentValue(u"Sprache"_s, u"Deutsch"_s);
    cFormularNT form(own);
    // Without quotes Sprache is a field, and each document includes the script its own data names;
    // with quotes the name is fixed and all three get Deutsch. The third document asks for Deutsch
    // again after Italienisch, so a script carried over from the document before would show.
    for (const auto &[name, second] :
         {std::pair{u"Sprache"_s, u"Italienisch"_s}, {u"\"Deutsch\""_s, u"Deutsch"_s}}) {
        form.source =
            u"#BeginDocument\nSetDocument(1, 1, 1, 1)\n#BeginHeader\nSetArea(100)\n#include "_s + name;
        const FormResult result = run({.form = form, .data = data, .paper = FormTest::paper(1)});
        EXPECT_THAT(FormTest::said(result.errors), IsEmpty());
        QStringList texts;
        for (const cQJPrintDokument &document : result.documents)
            texts << FormTest::textOf(document.seiten.at(0));
        EXPECT_THAT(texts, ElementsAre(u"Deutsch"_s, second, u"Deutsch"_s));
    }
}
