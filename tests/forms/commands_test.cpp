/*
 * Runs form commands through the script language and checks what they leave behind: boxes, styles
 * and texts of the drawn elements, hints for the writer of the form, and error messages.
 * elements() puts the commands into a GraphicsText area after a fixed head, and box() and text()
 * pick one detail from its result. Tests that expect hints or errors call pages() with a head of
 * their own, because elements() expects that there are no errors. The line numbers in the expected
 * messages follow from the lines of these heads.
 */
#include "forms/formcommands.h"
#include "forms/zbscriptformular.h"
#include "formtest.h"

#include <QElapsedTimer>

using testing::ElementsAre;
using testing::IsEmpty;

// What commands do in an area, where a dot is a tenth of a millimetre.
struct FormCommands : FormTest {
    // Without a GraphicsText area on the first page the list is empty. box() and text() take its
    // first element with at(), which throws on an empty list instead of reading past the end.
    std::vector<cQJPrintElement> elements(const QString &commands)
    {
        pages(u"#BeginDocument\nSetDocument(100, 100, 100, 100)\n#BeginGraphicsText\nSetArea(2000)\n"_s +
              commands);
        EXPECT_THAT(errors(), IsEmpty());
        for (const cQJPrintArea &area : result.documents[0].seiten[0].areas)
            if (area.area == AreaType::GraphicsText)
                return area.cmd;
        return {};
    }
    QRect box(const QString &command) { return elements(command).at(0).box; }
    QString text(const QString &expression)
    {
        // The expression goes in as it stands, so a literal needs quotes of its own. Only the
        // first piece of the first line comes back: a text of several lines yields just its
        // beginning.
        const cQJPrintElement element = elements(u"DrawText(%1, 0, 0, 1000, 100)"_s.arg(expression)).at(0);
        return std::get<TextElement>(element.content).text.lines[0].pieces[0].text;
    }
};

// The text has 30,000 characters, and each command has to measure or lay it out again in every
// round. If only the rounds counted towards the limit, the loop would run far longer than the five
// seconds allowed.
TEST_F(FormCommands, LongTextsBringAnEndlessLoopToItsLimit)
{
    cPrinterSetup sheet = *paper(cFormularNT::Hoch);
    ASSERT_TRUE(sheet.Init());
    for (const QString &command :
         {u"DrawText(Lang, 0, 0, 500, 100)"_s, u"DrawStyledText(Lang, 0, 0, 500, 100)"_s,
          u"set Breite to GetTextWidth(Lang)"_s, u"DrawTextMonospace(Lang, 0, 0, 500, 100, 5)"_s}) {
        // A new language for each command, so that neither the effort already spent nor the
        // variables of the last script remain.
        cZBScriptFormular language(iQueryContext(), data[0], sheet);
        language.maxEffort = 10'000'000; // a twentieth of the usual one
        // SetDocument has to run first and in its own area. Graphic commands before it end with a
        // different error, and the limit would never be reached.
        auto margins = language.SplitCommands(u"SetDocument(100, 100, 100, 100)"_s);
        // The two literals become one before arg() is called, so %1 is found although it stands in
        // the second.
        auto commands = language.SplitCommands(u"dim Breite as number\rdim Lang as text\r"
                                               "set Lang to \"ab \" * 10000\rdo\r%1\rloop"_s.arg(command));
        QElapsedTimer clock;
        clock.start();
        ErrorList failures;
        EXPECT_TRUE(language.RunArea(AreaType::Document, margins, failures));
        EXPECT_FALSE(language.RunArea(AreaType::GraphicsText, commands, failures));
        EXPECT_LT(clock.elapsed(), 5000) << command.toStdString();
        ASSERT_EQ(failures.size(), 1);
        EXPECT_EQ(failures[0].msg, u"Runtime error: The script takes too long!"_s);
    }
}

TEST_F(FormCommands, ElementsHaveTheirPlaceAndStyle)
{
    EXPECT_EQ(box(u"DrawRect(10, 20, 30, 40)"_s), QRect(10, 20, 30, 40));
    // A line is given by its two ends, and its box is put in order: from 50 to 20 becomes left 20
    // and right 50.
    EXPECT_EQ(box(u"DrawLine(50, 10, 20, 40)"_s), QRect(QPoint(20, 10), QPoint(50, 40)));
    // Both edges belong to the area, so 10 to 20 makes 11.
    EXPECT_EQ(box(u"FillAreaVertical(10, 20)"_s).width(), 11);
    // An EAN-8 code is 67 modules wide. At 3 for each module that is 201.
    EXPECT_EQ(box(u"DrawBarcode(\"59012341\", BARCODE_EAN8, 10, 20, 3, 90)"_s), QRect(10, 20, 201, 90));

    // An element keeps the style of the moment it is drawn. Bold is set after the text and must
    // not reach back to it, and ALIGN_RIGHT holds for its one call, so the oval is back at Left.
    const auto drawn = elements(uR"(
        SetTextSize(8)
        SetTextFont("Courier")
        DrawText("A", 0, 0, 100, 100, ALIGN_RIGHT)
        SetTextBold(TRUE)
        SetFillColor(RGBColor(255, 0, 0))
        SetLineWidth(0)
        FillOval(0, AREA_CURRENTHEIGHT, 10, 10)
    )"_s);
    EXPECT_EQ(drawn[0].style.textSize, 8);
    EXPECT_EQ(drawn[0].style.textFontPDF, u"Courier");
    const TextPiece &text = std::get<TextElement>(drawn[0].content).text.lines[0].pieces[0];
    EXPECT_EQ(text.style.textAlignment, TextStyle::Right);
    EXPECT_FALSE(drawn[0].style.textBold);
    EXPECT_EQ(drawn[1].style.textAlignment, TextStyle::Left);
    EXPECT_EQ(drawn[1].style.fillColor, QColor(Qt::red));
    // bottom() of a QRect is its last row, so AREA_CURRENTHEIGHT is the first free row below the
    // text.
    EXPECT_EQ(drawn[1].box.top(), drawn[0].box.bottom() + 1);
}

TEST_F(FormCommands, TextsFillTheirBoxAtMost)
{
    // The parameters are width and height of the place. Height 0 comes back when nothing is drawn
    // at all.
    const auto heightOf = [&](const QString &parameters) {
        const auto drawn = elements(u"DrawText(\"A A A A\", 0, 0, %1)"_s.arg(parameters));
        return drawn.empty() ? 0 : drawn[0].box.height();
    };
    const int line = heightOf(u"1000, 1000"_s);
    EXPECT_GT(line, 20);
    // At a width of 30 each A needs a line of its own, which makes four lines. With a height of
    // 100 the same text has to stay within its place.
    EXPECT_GT(heightOf(u"30, 1000"_s), 3 * line);
    EXPECT_LT(heightOf(u"30, 100"_s), 101);
    EXPECT_EQ(heightOf(u"0, 100"_s), 0);

    // Of a width of 170, cells of 50 use 150, and the remaining 20 hold no fourth one. So three
    // digits are left on the first line, and the 6 is on the next.
    const auto cells = elements(u"DrawTextMonospace(\"12345\" + Chr(10) + \"6\", 0, 0, 170, 100, 50)"_s);
    EXPECT_EQ(std::get<TextElement>(cells[0].content).text.lines[0].pieces.size(), 3);
}

TEST_F(FormCommands, StyledTextsBreakLikeOthersAndAreDrawnWhole)
{
    const auto drawn = elements(uR"(
        SetTextSize(10)
        DrawStyledText("{\rtf1 Die {\b Anlage} wurde abgenommen.\par Gr\'fc\u223?e}", 0, 0, 300, 10, ALIGN_RIGHT)
        DrawText("Die Anlage wurde abgenommen." + Chr(13) + "Grüße", 0, 200, 300, 1000)
        DrawStyledText("Kein RTF", 0, 0, 300, 100))"_s);
    const auto text = [&](int index) { return std::get<TextElement>(drawn[index].content).text; };
    ASSERT_EQ(text(0).lines.size(), 3);
    ASSERT_EQ(text(0).lines[0].pieces.size(), 3);
    EXPECT_TRUE(text(0).lines[0].pieces[1].style.textBold);
    EXPECT_EQ(text(0).lines[0].pieces[1].style.textAlignment, TextStyle::Right);
    EXPECT_EQ(text(0).lines.size(), text(1).lines.size());
    EXPECT_EQ(text(0).lines[2].pieces[0].text, text(1).lines[2].pieces[0].text);
    EXPECT_EQ(text(2).firstLine(), u"Kein RTF");
    EXPECT_THAT(result.documents[0].hinweise, IsEmpty());

    // Here the area grows with its content, and 90 paragraphs need a second page. The parts on
    // both pages have to stay styled texts.
    pages(u"#BeginDocument\nSetDocument(1, 1, 1, 1)\n#BeginGraphicsText\nSetArea(0, TRUE)\n"
          "DrawStyledText(\"{\\rtf1 \" + \"a\\par \" * 90 + \"}\", 0, 0, 300, 10)"_s);
    ASSERT_EQ(result.documents[0].seiten.size(), 2);
    for (const cQJPrintSeite &page : result.documents[0].seiten)
        for (const cQJPrintArea &area : page.areas)
            for (const cQJPrintElement &element : area.cmd)
                EXPECT_TRUE(std::get<TextElement>(element.content).isStyled);
}

// The preview lists it for who writes the form.
TEST_F(FormCommands, WhatNobodySeesIsNamedWithItsPlace)
{
    form.name = u"Liste"_s;
    // An empty reason means that no hint may appear. The area is 200 high, so a text from 180 on
    // crosses its end, as a line is higher than 20. Of five cells of 50 only three fit into 170.
    // The message of CreateGiroCode has to come through to the hint of the barcode that uses its
    // result.
    const std::pair<QString, QString> cases[] = {
        {u"DrawText(\"A\", 0, 0, 500, 100)"_s, {}},
        {u"DrawText(\"A\" + Chr(13) + \"B\", 0, 0, 500, 50)"_s,
         u"Der Text \"A\rB\" passt nicht in seinen Platz."_s},
        {u"DrawText(\"A\", 0, 0, 0, 50)"_s, u"Der Text \"A\" passt nicht in seinen Platz."_s},
        {u"DrawTextMonospace(\"12345\", 0, 0, 170, 100, 50)"_s,
         u"Der Text \"12345\" passt nicht in seinen Platz."_s},
        {u"DrawText(\"A\", 0, 180, 500, 100)"_s,
         u"Der Text \"A\" liegt nicht ganz im Bereich GraphicsText, dessen Höhe SetArea bestimmt."_s},
        {u"DrawBarcode(\"1\", BARCODE_EAN13, 0, 0, 3, 100)"_s,
         u"Kein Barcode. Der Text  1 kann nicht als EAN13 ausgegeben werden."_s},
        {u"DrawBarcode(\"1\", 2, 0, 0, 3, 100)"_s, u"Kein Barcode. Die Art UPCA wird nicht gezeichnet."_s},
        {u"DrawBarcode(\"\", BARCODE_QRCode, 0, 0, 3, 100)"_s, u"Kein Barcode. Der Text ist leer."_s},
        {u"DrawBarcode(CreateGiroCode(\"A\", \"DE1\", \"\", 1, \"\", \"B\", \"\", \"\"), BARCODE_QRCode, 0, "
         u"0, "
         "3, 100)"_s,
         u"Kein Barcode. CreateGiroCode: BIC fehlt."_s},
        {u"DrawBarcode(\"A\", BARCODE_QRCode, 0, 0, 0, 100)"_s,
         u"Kein Barcode. Er hat keine Höhe oder keine Breite."_s},
    };
    for (const auto &[command, reason] : cases) {
        pages(u"#BeginDocument\nSetDocument(1, 1, 1, 1)\n#BeginGraphicsText\nSetArea(200)\n"_s + command);
        const QStringList hints =
            reason.isEmpty() ? QStringList() : QStringList{u"Formular 'Liste', Zeile 5: "_s + reason};
        EXPECT_EQ(result.documents[0].hinweise, hints);
        EXPECT_EQ(result.documents[0].seitenString().contains(u"Zeile 5"_s), !hints.isEmpty());
    }
}

TEST_F(FormCommands, ExpressionsKnowTheDocument)
{
    data[0].metaData = cQJMetaData(u"Liste"_s, u"Titel"_s);
    data[0].SetDocumentValue(u"ALIGN_LEFT"_s, u"a field"_s); // the constant comes first
    data[0].SetDocumentValue(u"Firma"_s, u"Huber"_s);
    EXPECT_EQ(text(u"Firma + NumToText(ALIGN_LEFT)"_s), u"Huber1");
    EXPECT_EQ(text(u"GetDocumentData(DOC_TITLE, \"\") + GetDocumentData(\"X\", \"?\")"_s), u"Titel?");
    // The text holds a placeholder at this point, not yet a number.
    EXPECT_EQ(text(u"\"Seite \" + PostPageCount()"_s), u"Seite PAGE_COUNT");
    EXPECT_EQ(text(u"IfThen(GetTextWidth(\"AA\") > GetTextWidth(\"A\"), \"yes\", \"no\")"_s), u"yes");
    // The content of a Giro code has several lines, and text() returns only the first.
    EXPECT_EQ(text(u"CreateGiroCode(\"Huber\", \"DE89370400440532013000\", \"COBADEFFXXX\", 12.5, \"\", "
                   "\"Reise\", \"\", \"\")"_s),
              u"BCD");
}

TEST_F(FormCommands, ErrorsNameTheirLineAndReason)
{
    const QString graphic = u"Can't execute graphic commands "_s;
    // None of these scripts calls SetDocument. DrawLine in the header fails for that reason, while
    // a wrong line width or alignment is reported without it.
    const std::tuple<QString, QString, QString> cases[] = {
        // the area, its commands, the reason
        {u"Document"_s, u"DrawText(\"A\", 0, 0, 9, 9)"_s, graphic + u"in area 'Document'!"_s},
        {u"Header"_s, u"DrawLine(0, 0, 9, 9)"_s, graphic + u"before 'SetDocument' was called!"_s},
        {u"Page"_s, u"SetArea(100)"_s, u"'SetArea' may not be called in this area!"_s},
        {u"Header"_s, u"SetArea(100, FALSE)"_s, u"This area cannot be autoSized!"_s},
        {u"Header"_s, u"PageBreak()"_s, u"'PageBreak' may not be called in this area!"_s},
        {u"Footer"_s, u"ExitTable(FALSE)"_s, u"'ExitTable' may not be called in this area!"_s},
        {u"GraphicsText"_s, u"SetCurrentTable(\"X\")"_s,
         u"'SetCurrentTable' may not be called in this area!"_s},
        {u"GraphicsText"_s, u"SetAreaMin(0)"_s, u"SetAreaMin is greater or equal  SetArea!"_s},
        {u"Header"_s, u"SetLineWidth(-1)"_s, u"LineWidth is not valid (values > -1 are supported)!"_s},
        {u"Header"_s, u"SetTextAlignment(4)"_s, u"TextAlignment is not valid (1, 2 and 3 are supported)!"_s},
    };
    for (const auto &[area, commands, reason] : cases) {
        const QString begin = area == u"Document" ? QString() : u"#Begin%1\n"_s.arg(area);
        pages(u"#BeginDocument\n"_s + begin + commands);
        // These numbers count from zero, unlike those of the hints: the command is on the second
        // line without a further #Begin, and on the third with one.
        EXPECT_THAT(errors(),
                    ElementsAre(u"%1: Runtime error: %2"_s.arg(begin.isEmpty() ? 1 : 2).arg(reason)));
        // The marked part is the name of the command up to its bracket, such as 8 characters for
        // DrawText.
        EXPECT_EQ(result.errors[0].selLenght, commands.indexOf(u'('));
    }
    pages(u"#BeginDocument\nSetDocument(1, 1, 1, 1)\n#BeginHeader\nSetTextSize(8, 9)"_s);
    EXPECT_THAT(errors(), ElementsAre(u"3: Too many parameters!"_s));
}

TEST_F(FormCommands, HelpListsTheCommandsForWhoWritesForms)
{
    cZBScriptFormular language(iQueryContext(), data[0], *paper(1));
    const QStringList commands = language.GetListCommands();
    EXPECT_TRUE(commands.contains(u"SetArea(height[, autoSize])"));
    EXPECT_TRUE(commands.contains(u"DrawPicture(name, left, top[, destWidth, destHeight])"));
    EXPECT_TRUE(commands.contains(u"#BeginTableRow"));
    // Names with # begin a section and have nothing to run. Each other command needs its function.
    for (const cZBSCmdTemplate &command : formCommands(language))
        EXPECT_EQ(bool(command.run), !command.name.startsWith(u'#')) << command.name.toStdString();
    EXPECT_FALSE(language.GetListCommandNames().contains(u"SetRenderingHints"));
}
