#include "forms/preview.h"

#include "core/userpreferences.h"
#include "forms/formoutput.h"
#include "formtest.h"
#include "print/printeroutput.h"
#include "support/answers.h"
#include "support/drive.h"
#include "ui/filechoice.h"
#include "ui/protokoll.h"

#include <QElapsedTimer>
#include <QScopeGuard>
#include <QTemporaryDir>
#include <ctime>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Documents of three and of one page.
struct Preview : FormTest, Answers {
    const Session before = Session::current();
    QStringList expected; // messages of the run

    Preview()
    {
        setNumbers(5);
        data.push_back(data[0]);
        data[0].tableData.clear();
        setNumbers(60);
        form.source = uR"(#BeginDocument
            SetDocument(100, 100, 100, 100)
            #BeginTableHeader
            SetCurrentTable("Zahlen")
            #BeginTableRow
            SetArea(100)
            SetTextSize(20)
            DrawText(NumToText(Zahl), 0, 0, 500, 100)
            #BeginTableFooter)"_s;
        for (cFormData &document : data)
            document.metaData = cQJMetaData(u"Zahlen"_s, u"Zahlen"_s);
    }
    ~Preview() override
    {
        Session::current() = before;
        userPref().clear();
    }

    static std::unique_ptr<QPrinter> printerTo(const QString &file)
    {
        auto printer = std::make_unique<QPrinter>();
        printer->setOutputFileName(file);
        return printer;
    }
    FormJob job() const { return {.form = form, .data = data, .paper = paper(form.ausrichtung)}; }

    // Acts once the pages are there; answers whether something was output.
    bool show(const std::function<void(cQJDruckVorschau &)> &act)
    {
        const InModal<cQJDruckVorschau> shown([&](cQJDruckVorschau &window) {
            waitUntil([&] { return !window.SeitenAnsicht.documents.empty(); });
            EXPECT_EQ(messages(), expected);
            act(window);
            window.close();
        });
        cQJDruckVorschau window(job());
        window.runModal();
        return window.status == Done::Everything;
    }
};

QStringList possible(const cQJDruckVorschau &window)
{
    QStringList tools;
    for (const QAction *item : window.TBVorschauBar.actions())
        if (item->isEnabled() && !item->text().isEmpty())
            tools << item->text();
    return tools;
}

} // namespace

TEST_F(Preview, TurnsPagesAndDocuments)
{
    show([](cQJDruckVorschau &window) {
        const auto title = [&](int key) {
            press(window, key);
            return window.windowTitle().section(u": "_s, 1);
        };
        EXPECT_EQ(window.windowTitle(), u"Vorschau: Zahlen (Dokument 1 von 2, Seite 1 von 3)");
        EXPECT_THAT(possible(window),
                    ElementsAre(u"Nächste Seite"_s, u"Nächstes Dokument"_s, u"PDF"_s, u"Drucken"_s));
        picture(window, u"preview"_s);
        EXPECT_EQ(title(Qt::Key_Up), u"Zahlen (Dokument 1 von 2, Seite 1 von 3)");
        EXPECT_EQ(title(Qt::Key_Down), u"Zahlen (Dokument 1 von 2, Seite 2 von 3)");
        title(Qt::Key_Down);
        EXPECT_EQ(title(Qt::Key_Down), u"Zahlen (Dokument 1 von 2, Seite 3 von 3)");
        EXPECT_EQ(title(Qt::Key_Right), u"Zahlen (Dokument 2 von 2, Seite 1 von 1)");
        EXPECT_THAT(possible(window), ElementsAre(u"Vorheriges Dokument"_s, u"PDF"_s, u"Drucken"_s));
        title(Qt::Key_Left);
        window.SeitenAnsicht.SeitenVorschau.AktiviereItem(1);
        EXPECT_EQ(window.SeitenAnsicht.aktSeitenIdx, 1);
    });
}

TEST_F(Preview, PrintsSavesAndMailsWhatItShows)
{
    form.source.replace(
        u"#BeginTableHeader"_s,
        u"SetDocumentData(DOC_FILENAME, \"Medium \" + NumToText(PRINT_ENGINE_AUSGABEMEDIUM))\n"
        "#BeginTableHeader"_s);
    const QTemporaryDir folder;
    const QString paper = folder.filePath(u"printed.pdf"_s), file = folder.filePath(u"saved.pdf"_s);
    const auto printers =
        std::exchange(choosePrinter, [&](const cPrinterSetup &, int) { return printerTo(paper); });
    chooseFile = [&](const FileQuestion &) { return file; };
    QStringList mailed;
    SendMails = [&](const iQueryContext &, const std::vector<cQJPDFCreator::MailAttachment> &documents) {
        for (const auto &document : documents)
            mailed << QFileInfo(document.file).fileName();
        return true;
    };
    const auto restore = qScopeGuard([&] {
        choosePrinter = printers;
        SendMails = {};
    });
    Session::current().openFile = [](const QString &) { return true; };
    answer = Answer::Other; // one file for all documents
    const auto push = [&](const QString &tool) {
        return show([&](cQJDruckVorschau &window) {
            window.TBVorschauBar.item(tool)->trigger();
            EXPECT_FALSE(window.isVisible()) << tool.toStdString();
        });
    };
    EXPECT_TRUE(push(u"Drucken"_s));
    EXPECT_TRUE(QFile::exists(paper));
    EXPECT_TRUE(push(u"PDF"_s));
    EXPECT_TRUE(QFile::exists(file));
    EXPECT_TRUE(push(u"E-Mail"_s));
    EXPECT_THAT(mailed, ElementsAre(u"Medium 1.pdf"_s, u"Medium 1.pdf"_s));

    // It stays after a PDF, if the user likes, and when he gives up the printing.
    pListUser()->SetBoolean(u"PDFVorschauSchliessen"_s, false);
    choosePrinter = [](const cPrinterSetup &, int) { return nullptr; };
    const bool isDone = show([](cQJDruckVorschau &window) {
        window.TBVorschauBar.item(u"Drucken"_s)->trigger();
        EXPECT_EQ(window.status, Done::Nothing);
        window.TBVorschauBar.item(u"PDF"_s)->trigger();
        EXPECT_TRUE(window.isVisible());
        EXPECT_EQ(window.SeitenAnsicht.documents[0].metaData.dateiName(), u"Medium 0");
        window.SeitenAnsicht.CBEmailAusgabe.click();
        EXPECT_EQ(window.SeitenAnsicht.documents[0].metaData.dateiName(), u"Medium 1");
    });
    EXPECT_TRUE(isDone);
}

TEST_F(Preview, WhoWritesTheFormSeesWhatItDraws)
{
    form.source.replace(u"SetTextSize(20)"_s, u"SetTextSize(20)\nFillRect(0, 90, 500, 1)"_s);
    const QTemporaryDir folder;
    chooseFile = [&](const FileQuestion &) { return folder.filePath(u"Zahlen.pdf"_s); };
    Session::current().openFile = [](const QString &) { return true; };
    answer = Answer::Other;
    data.pop_back();
    pListUser()->SetBoolean(u"PDFVorschauSchliessen"_s, false);
    const auto shown = [] {
        wProtokoll *window = findWindow<wProtokoll>();
        const QString text = window ? window->TADetailView.text() : QString();
        delete window;
        return text.toStdString();
    };
    show([&](cQJDruckVorschau &window) {
        window.TBVorschauBar.item(u"PDF"_s)->trigger();
        EXPECT_EQ(shown(), "");
        press(window, Qt::Key_L);
        const std::string listing = shown();
        for (const char *part :
             {"Dokument: Exemplare: 1\n Job:Zahlen    Datei:Zahlen\n", "\nTableRow AreaTop:0 AreaLeft:0    ",
              "\n  StilElement-Gruppe: \n      CMD_SET_TEXTSIZE = 20\n  CMD_FILL_RECT  [BoundBox x:0( "
              "x2:499), "
              "y:90( y2:90), b:500, h:1]\n  CMD_DRAW_TEXT align=1 text=\"1...\" Zeilen(MaxAZeilen):1(1) "})
            EXPECT_THAT(listing, HasSubstr(part));
        window.TBVorschauBar.item(u"PDF"_s)->trigger();
        const std::string log = shown();
        for (const char *part : {"Papierformat Auflösung H:254 V:254 dpi ",
                                 "\n        NextPage \nBackground---cQJPrintArea:zeichneAreaInto---\n",
                                 "h:1]\n        FillRect 100,190,500,1\n    CMD_DRAW_TEXT", ",1\n",
                                 "\n-----------------------------------\nArial(Arial) ="})
            EXPECT_THAT(log, HasSubstr(part));
        EXPECT_EQ(shown(), "");
    });
}

TEST_F(Preview, WhatIsNotCompleteCanOnlyBeSeen)
{
    form.source.replace(u"SetArea(100)"_s, u"SetArea(IfThen(Zahl = 50, 9000, 100))"_s);
    expected
        << u"Formular '', Zeile 6: Der Bereich 'TableRow' ist zu hoch für das aktuelle Seitenlayout! Die "
           "Ausgabe wird abgebrochen."_s;
    const bool isDone = show(
        [](cQJDruckVorschau &window) { EXPECT_THAT(possible(window), ElementsAre(u"Nächste Seite"_s)); });
    EXPECT_FALSE(isDone);
}

TEST_F(Preview, ALongRunCanBeStopped)
{
    struct Stopping : Progress {
        void refresh() override { stop(); }
    };
    Session::current().newProgress = std::make_unique<Stopping>;
    form.source.replace(u"SetTextSize"_s, u"if(Zahl = 50)\ndo\nloop\nendif\nSetTextSize"_s);
    show([](cQJDruckVorschau &window) {
        EXPECT_FALSE(window.SeitenAnsicht.isComplete);
        EXPECT_EQ(window.windowTitle(), u"Vorschau: Zahlen (Seite 1 von 2)");
    });
}

TEST_F(Preview, TheSizeFollowsTheWindowAndIsRemembered)
{
    show([](cQJDruckVorschau &window) {
        PageCanvas &page = window.SeitenAnsicht.CVSGrafik;
        const QSize sheet = window.SeitenAnsicht.documents[0].seitenBox().size();
        const auto width = [&] { return qRound(page.scale() * sheet.width()); };
        const int room = page.viewport()->width();
        EXPECT_EQ(width(), room);
        press(window, Qt::Key_Minus);
        EXPECT_EQ(qRound(page.scale() * sheet.height()), page.viewport()->height());
        press(window, Qt::Key_Minus);
        press(window, Qt::Key_Plus);
        press(window, Qt::Key_Plus);
        EXPECT_EQ(width(), qRound(room * 1.5));
        for (int i = 0; i < 50; ++i)
            press(window, Qt::Key_Plus);
        EXPECT_EQ(qRound(page.scale() * sheet.height()), 4000);
        press(window, Qt::Key_Minus);
        EXPECT_EQ(width(), qRound(room * 1.5));
        EXPECT_EQ(page.BBScale.caption(), u"Groß");

        EXPECT_EQ(window.SeitenAnsicht.aktSeitenIdx, 0);
        for (int i = 0; i < 3; ++i) // to the end of the page, and on
            press(window, Qt::Key_PageDown);
        EXPECT_EQ(window.SeitenAnsicht.aktSeitenIdx, 1);
        press(window, Qt::Key_Home);
        EXPECT_EQ(window.SeitenAnsicht.aktSeitenIdx, 0);
        press(window, Qt::Key_End);
        EXPECT_EQ(window.SeitenAnsicht.aktSeitenIdx, window.SeitenAnsicht.seitenZahl() - 1);
    });
    show([](cQJDruckVorschau &window) {
        EXPECT_EQ(window.SeitenAnsicht.CVSGrafik.BBScale.caption(), u"Groß");
    });
}

// The strip draws a page when it is seen.
TEST_F(Preview, FiveHundredPagesAreShownAtOnce)
{
    data.pop_back();
    data[0].tableData.clear();
    setNumbers(500 * 27);
    show([](cQJDruckVorschau &window) {
        cQJSeitenAnsicht &view = window.SeitenAnsicht;
        ASSERT_EQ(view.seitenZahl(), 500);
        const std::clock_t before = std::clock(); // other programs don't count
        view.ZeigeSeite(499);
        QWidget &strip = *view.SeitenVorschau.viewport();
        const auto hasText = [&] {
            const QImage seen = strip.grab({20, strip.height() - 180, 60, 60}).toImage();
            for (int x = 0; x < seen.width(); ++x)
                for (int y = 0; y < seen.height(); ++y)
                    if (seen.pixelColor(x, y).lightness() < 128)
                        return true;
            return false;
        };
        EXPECT_FALSE(hasText());
        EXPECT_LT(std::clock() - before, CLOCKS_PER_SEC / 5);
        QElapsedTimer pause; // each look at it puts the drawing off
        pause.start();
        waitUntil([&] { return pause.hasExpired(400) && (pause.restart(), hasText()); });
    });
}
