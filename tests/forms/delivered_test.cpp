/*
 * Prints the forms of the template database with sample data from JSON resources and checks the
 * text on the pages. sample() turns the content of such a file into form data and repeats its
 * rows, pages() and lastPage() print one form and return its text, and print() also checks for
 * errors and hints and writes a PDF. Tests about page breaks add rows step by step, so that the
 * break moves through the places where it could go wrong. FormGuide does the same for the examples
 * in the manual. Everything reads from the database that the fixture puts into the current
 * session.
 */
#include "core/datetime.h"
#include "core/files.h"
#include "core/json.h"
#include "core/programfolders.h"
#include "core/session.h"
#include "database/database.h"
#include "forms/zbscriptformular.h"
#include "formtest.h"

#include <QCoreApplication>
#include <QDir>
#include <QPdfWriter>
#include <QTextDocumentFragment>

using testing::IsEmpty;

// Each form that comes with the program, printed with the sample data beside it: as they are, with so many
// rows that its tables go on over pages, without any, and with long texts. How it looks is to be seen in the
// folder "Formulare".
struct DeliveredForms : testing::Test {
    // Copied before the constructor's body replaces the database, and put back by the destructor,
    // so that later tests find the session as it was.
    const Session before = Session::current();
    const iQueryContext context{1, 1};
    ErrorList errors;

    DeliveredForms()
    {
        // Opened for reading only, because this is the template itself and not a copy. A failure
        // is kept in errors, which the first test prints when it finds no forms.
        Session::current().business =
            Database::open(templateFolder() + u"/Template.sdb"_s, {}, Database::ReadOnly, errors);
    }
    ~DeliveredForms() override { Session::current() = before; }

    // JSON has no type for dates, so each value is first tried as an ISO date. Booleans come
    // before the rest, as they would otherwise end up as the numbers 0 and 1. Only texts are
    // repeated: "Ost" with 3 becomes "OstOstOst", while dates and numbers keep their value.
    static FormValue valueOf(const QVariant &value, int repeated = 1) // a day that is missing is null
    {
        const QDateTime moment = QDateTime::fromString(value.toString(), Qt::ISODate);
        if (value.isNull() || moment.isValid())
            return moment.isValid() ? mDateTime::moment(moment.date(), moment.time()) : moment;
        if (value.typeId() == QMetaType::Bool)
            return value.toBool();
        return value.typeId() == QMetaType::QString ? FormValue(value.toString().repeated(repeated))
                                                    : FormValue(value.toDouble());
    }

    // Gives nothing if the resource is missing or is no JSON object. Callers that dereference the
    // result at once rely on a file with the name of the form.
    static std::optional<Dictionary> contentOf(const QString &form)
    {
        QFile file(u":/forms/%1.json"_s.arg(form));
        return file.open(QIODevice::ReadOnly) ? objectFromJson(QString::fromUtf8(file.readAll()))
                                              : std::nullopt;
    }

    // {"Dokument": {"Titel": "Reisen"}, "Reisen": [{"Beginn": "2026-03-02"}, ...]}
    cFormData sample(const Dictionary &content, int times, int repeated = 1)
    {
        cFormData data(context, cQJMetaData(u"Probe"_s, u"Probe drucken"_s, u"Probe"_s));
        for (const auto &[name, text] : {std::pair{u"Firma_Name"_s, u"Müller Treuhand GmbH"_s},
                                         {u"Firma_Strasse"_s, u"Marienplatz 4"_s},
                                         {u"Firma_Plz"_s, u"80331"_s},
                                         {u"Firma_Ort"_s, u"München"_s}})
            data.firmData.define(name, text);
        for (const auto &[name, value] : content) {
            // An object holds fields of the document, a list holds the rows of a table. Each
            // conversion yields nothing for the other kind, so both loops can run for every entry.
            for (const auto &[field, single] : value.value<Dictionary>())
                data.SetDocumentValue(field, valueOf(single, repeated));
            std::vector<Dictionary> rows;
            // The whole list is repeated, not each row: A, B with 2 becomes A, B, A, B.
            for (int i = 0; i < times; ++i)
                for (const QVariant &row : value.toList())
                    rows.push_back(row.value<Dictionary>());
            // Fields of the document end here, and so does each table when times is 0: it is then
            // not set at all. The lines below need a first row.
            if (rows.empty())
                continue;
            FormFields<Dictionary> fields;
            // The first row decides which columns the table has. A field that only later rows
            // contain would not be there.
            for (const auto &[field, first] : rows[0])
                fields.push_back({field, [field = field, repeated](const Dictionary &row) {
                                      return valueOf(row.value(field), repeated);
                                  }});
            data.SetTableData(name, fields, rows);
        }
        return data;
    }

    // If the form is missing or its run fails, the reason comes back as the only page. A test that
    // looks for a text then fails and shows that reason in its message.
    QStringList pages(const QString &name, const cFormData &data)
    {
        const auto form = byKey<cFormularNT>(context, errors, name);
        if (!form)
            return {u"There is no "_s + name};
        const auto paper = std::make_shared<cPrinterSetup>(PrinterSetup(), form->ausrichtung);
        const FormResult result = run({.form = *form, .data = {&data, 1}, .paper = paper});
        if (!result.isComplete)
            return {cErrorLog::LogToString(result.errors)};
        QStringList texts;
        for (const cQJPrintSeite &page : result.documents[0].seiten)
            texts << FormTest::textOf(page);
        return texts;
    }
    QString lastPage(const QString &name, const cFormData &data) { return pages(name, data).last(); }

    // Expects a form that passes its check and at least one set of data. The first three sets must
    // print without hints; those after them may have texts too long for their place.
    // LettersShareHeadAndSignatures passes a single set, hence the qMin.
    void print(const cFormularNT &form, const std::vector<cFormData> &data)
    {
        SCOPED_TRACE(form.name.toStdString());
        EXPECT_THAT(FormTest::said(check(form, data[0])), IsEmpty());
        const auto paper = std::make_shared<cPrinterSetup>(PrinterSetup(), form.ausrichtung);
        const FormResult result = run({.form = form, .data = data, .paper = paper});
        EXPECT_THAT(FormTest::said(result.errors), IsEmpty());
        ASSERT_TRUE(result.isComplete);
        EXPECT_EQ(result.documents[0].metaData.jobtitle(), u"Probe"); // as its window shows it
        for (const cQJPrintDokument &document : std::span(result.documents).first(qMin(3, int(data.size()))))
            EXPECT_THAT(document.hinweise, IsEmpty()) << "texts are cut off that are not even long";
        // Reached whenever the run was complete, even if an expectation above has failed, so the
        // PDF is there to look at.
        write(form.name, result);
    }

    // The folder is beside the test program. A file from an earlier run is replaced.
    static void write(const QString &name, const FormResult &result)
    {
        const QString folder = QCoreApplication::applicationDirPath() + u"/Formulare"_s;
        QDir().mkpath(folder);
        QPdfWriter writer(folder + u'/' + name + u".pdf"_s);
        cQJGraphics canvas(writer);
        EXPECT_TRUE(cQJPrintDokument::PrintDokumente(canvas, result.documents));
    }
};

TEST_F(DeliveredForms, PrintTheirSampleData)
{
    const std::vector<cFormularNT> forms = list<cFormularNT>(context, errors);
    ASSERT_FALSE(forms.empty()) << cErrorLog::LogToString(errors).toStdString();
    for (const cFormularNT &form : forms) {
        if (form.gruppe == cFormularNT::OhneGruppe) // a part of others
            continue;
        const auto content = contentOf(form.name);
        ASSERT_TRUE(content) << form.name.toStdString() << ".json is missing or can't be read";
        const auto whole = byKey<cFormularNT>(context, errors, form.name);
        // The order matters to print(), which allows hints only from the fourth set on: here that
        // is the one with texts eight times as long.
        print(*whole,
              {sample(*content, 1), sample(*content, 40), sample(*content, 0), sample(*content, 3, 8)});
    }
}

// Its sheets are wider than A4, or shorter when they lie.
TEST_F(DeliveredForms, KeepTheirColumnsOnLetterPaper)
{
    PrinterSetup letter;
    letter.layout.setPageSize(QPageSize(QPageSize::Letter));
    for (const cFormularNT &listed : list<cFormularNT>(context, errors)) {
        if (listed.gruppe == cFormularNT::OhneGruppe)
            continue;
        const auto form = byKey<cFormularNT>(context, errors, listed.name);
        const cFormData data = sample(*contentOf(form->name), 1);
        const FormResult result = run({.form = *form,
                                       .data = {&data, 1},
                                       .paper = std::make_shared<cPrinterSetup>(letter, form->ausrichtung)});
        ASSERT_TRUE(result.isComplete) << form->name.toStdString();
        const cQJPrintDokument &document = result.documents[0];
        // In tenths of a millimetre. Letter measures 215.9 by 279.4 mm, so 178 mm upright and 265
        // mm lying leave 37.9 and 14.4 mm for both margins together. The tolerance of 2 takes up
        // the rounding to pixels.
        const double room = form->ausrichtung == cFormularNT::Quer ? 2650 : 1780;
        EXPECT_NEAR(document.resolution().PixelToCmm(document.randBox().width()), room, 2);
        // The frame alone proves little: columns laid out for a wider sheet would still reach
        // beyond it. So the right edge of each element is compared with its area.
        for (const cQJPrintSeite &page : document.seiten)
            for (const cQJPrintArea &area : page.areas)
                for (const cQJPrintElement &element : area.cmd)
                    EXPECT_LE(element.box.right(), area.areaWidth + 3) << form->name.toStdString();
    }
}

TEST_F(DeliveredForms, CarryTheirSumsFromPageToPage)
{
    // Matches the word, a count such as ": 80 Buchungen" if there is one, and all amounts that
    // follow.
    static const QRegularExpression sums(u"Übertrag(: \\d+ \\w+)?( -?[\\d.,]+)+"_s);
    for (const QString &name : {u"Fahrtenliste"_s, u"Fahrtbelege"_s, u"Kostenbelege"_s, u"Reiseabrechnung"_s,
                                u"Reisebelege"_s, u"Reisebericht"_s, u"Reisebuchungen"_s, u"Reiseliste"_s}) {
        QString carried; // from the page before
        for (const QString &page : pages(name, sample(*contentOf(name), 40))) {
            // The first mention on a page is the sum brought over, the last one is the sum handed
            // on. Without any, both are -1, and the page passes only if nothing was carried.
            const qsizetype head = page.indexOf(u"Übertrag"_s), foot = page.lastIndexOf(u"Übertrag"_s);
            EXPECT_TRUE(page.mid(qMax(head, 0)).startsWith(carried))
                << name.toStdString() << page.toStdString();
            // On the first page one mention is enough, as nothing came before it. Later the first
            // one repeats the sum of the page before, so only a second one further down is handed
            // on. A last page with "Übertrag 1.250,50" just at its head leaves nothing to carry.
            const bool goesOn = foot >= 0 && (carried.isEmpty() || foot > head);
            carried = goesOn ? sums.match(page, foot).captured() : QString();
        }
    }
    // 40 trips of two bookings; subtotals, advances and payouts don't count.
    const QString bookings =
        pages(u"Reisebuchungen"_s, sample(*contentOf(u"Reisebuchungen"_s), 40)).join(u' ');
    // Each trip adds 2,08 and 106,42, together 108,50. Forty of them make 83,20 and 4.256,80,
    // together 4.340,00.
    EXPECT_TRUE(bookings.contains(u"Summe: 80 Buchungen 83,20 4.256,80 4.340,00"_s));
    EXPECT_TRUE(lastPage(u"Reiseabrechnung"_s, sample(*contentOf(u"Reiseabrechnung"_s), 1))
                    .contains(u"Darin ist ein Entwurf mit Reisekosten von 1.234,50"_s));
}

TEST_F(DeliveredForms, KeepARowAboveTheSum)
{
    for (const auto &[name, row] : {std::pair{u"Fahrtenliste"_s, u"\\d\\d:\\d\\d–"_s},
                                    {u"Kostenbelege"_s, u"\\d\\d\\.\\d\\d\\.2026 R\\d"_s},
                                    {u"Reiseabrechnung"_s, u"Eva Meier"_s}}) {
        // Finds a page on which a row is followed by the sum. Exactly one page must match: with
        // none, the sum would stand on a page without a row above it.
        const QRegularExpression sum(row + u".*Summe"_s);
        // The number of rows moves the page break, so that it would also fall right before the sum
        // if nothing prevented it.
        for (int rows = 6; rows < 24; ++rows)
            EXPECT_EQ(pages(name, sample(*contentOf(name), rows)).filter(sum).size(), 1)
                << name.toStdString() << rows;
    }
}

TEST_F(DeliveredForms, NeverLeaveAPayoutAlone)
{
    Dictionary content = *contentOf(u"Reiseabrechnung"_s);
    QVariantList lines = content.value(u"Abrechnung"_s).toList();
    while (lines.size() < 50) { // those without an amount are not to be seen
        // Goes in before the last line, so that the last one stays the last. The sample needs at
        // least six lines, since two of them are copied by their position.
        lines.insert(lines.size() - 1, lines[lines.size() % 3 == 0 ? 5 : 1]);
        content.set(u"Abrechnung"_s, lines);
        const QString last = lastPage(u"Reiseabrechnung"_s, sample(content, 1));
        // This line belongs above the payout. If the page broke between the two, the last page
        // would lack it.
        EXPECT_TRUE(last.contains(u"Verpflegung (Ausland)"_s)) << lines.size() << last.toStdString();
    }
}

TEST_F(DeliveredForms, KeepTheBookingOfAPayoutWithTheSumAboveIt)
{
    Dictionary content = *contentOf(u"Reisebericht"_s);
    QVariantList bookings = content.value(u"Buchungsliste"_s).toList();
    for (int more = 0; more < 50; ++more) {
        // The expected sum is the same in all 50 rounds, so the first booking of the sample has to
        // be one that adds nothing to it.
        bookings.insert(0, bookings[0]);
        content.set(u"Buchungsliste"_s, bookings);
        const QString last = lastPage(u"Reisebericht"_s, sample(content, 1));
        EXPECT_TRUE(last.contains(u"Summe 2,08 270,82 272,90"_s)) << more << last.toStdString();
    }
}

// However many rows stand above it, and whatever the next one is.
TEST_F(DeliveredForms, LeaveNoHeadingAloneAtThePagesEnd)
{
    for (const auto &[name, table, text] : {std::tuple{u"Reisebuchungen"_s, u"Buchungsliste"_s, u"BU_Text"_s},
                                            {u"Reisebelege"_s, u"Belegliste"_s, u"BL_Art"_s},
                                            {u"Fahrtbelege"_s, u"Beleg"_s, u"B_Art"_s}}) {
        Dictionary content = *contentOf(name);
        const QVariantList delivered = content.value(table).toList();
        // Taken by position: the sample must begin with a heading and a row, and have a sum in
        // fourth place.
        const QVariant heading = delivered[0], row = delivered[1], sum = delivered[3];
        const QString title = heading.value<Dictionary>().text(text);
        Dictionary high = row.value<Dictionary>();
        // Six lines in one cell make a row that needs much more room below its heading than a
        // plain one.
        high.set(text, QStringList(6, u"Zeile"_s).join(u'\r'));
        for (const QVariant &next : {row, sum, QVariant::fromValue(high)}) {
            // Twelve starting points and ten pairs of heading and next row after each let the page
            // end at many different places within a pair.
            for (int above = 20; above < 32; ++above) {
                QVariantList rows(above, row);
                for (int i = 0; i < 10; ++i)
                    rows << heading << next;
                content.set(table, rows);
                // If the heading is directly followed by the sum carried over, it was the last
                // thing on its page.
                for (const QString &page : pages(name, sample(content, 1)))
                    EXPECT_FALSE(page.contains(title + u" Übertrag"_s)) << name.toStdString() << above;
            }
        }
    }
    // This form is checked with its sample alone. Here the heading would be followed by the name
    // of the firm, which sample() sets.
    for (const QString &page :
         pages(u"Belegkostenstellen"_s, sample(*contentOf(u"Belegkostenstellen"_s), 40)))
        EXPECT_FALSE(page.contains(u"EINKAUF 1.250,50 Müller"_s)) << page.toStdString();
}

// Their place does not grow with them, and a number that lacks its end is a wrong one.
TEST_F(DeliveredForms, ShowLargeSumsWhole)
{
    struct Case {
        QString form;
        QStringList sums;
    };
    const Case cases[] = {
        {u"Fahrtenliste"_s, {u"FB_DienstGesamtKm"_s, u"FB_ArbeitGesamtKm"_s, u"FB_PrivatGesamtKm"_s}},
    };
    for (const auto &[name, sums] : cases) {
        cFormData data = sample(*contentOf(name), 1);
        data.SetDocumentValue(u"FB_GesamtKmGefahren"_s, 5'000'000);
        // Each sum ends in a different digit, 1234567 to 1234569, so the message tells which one
        // is cut, and one can't pass for another.
        for (const QString &sum : sums)
            data.SetDocumentValue(sum, 1'234'567 + sums.indexOf(sum));
        QString text = lastPage(name, data);
        // Drops a single character between a digit and three more digits: "1.234.567" becomes
        // "1234567". The gap before a next number such as "1.234.568" remains, as only one digit
        // follows it.
        text.remove(QRegularExpression(u"(?<=\\d)\\D(?=\\d{3})"_s)); // between thousands
        for (const QString &sum : sums)
            EXPECT_TRUE(text.contains(QString::number(1'234'567 + sums.indexOf(sum))))
                << sum.toStdString() << " is cut in " << text.toStdString();
    }
}

TEST_F(DeliveredForms, ExplainAStarThatIsThere)
{
    Dictionary content = *contentOf(u"Fahrtenliste"_s);
    const QString star = u"nachträglich geändert"_s;
    EXPECT_TRUE(lastPage(u"Fahrtenliste"_s, sample(content, 1)).contains(star));
    QVariantList unchanged = content.value(u"Fahrt"_s).toList();
    // Rows with status 2 are those that get the star. Without them its explanation has to go too,
    // while the sample as delivered must contain at least one.
    unchanged.removeIf(
        [](const QVariant &row) { return row.value<Dictionary>().value(u"FB_Status"_s) == 2; });
    content.set(u"Fahrt"_s, unchanged);
    EXPECT_FALSE(lastPage(u"Fahrtenliste"_s, sample(content, 1)).contains(star));
}

TEST_F(DeliveredForms, PrintEachPartOfALogbookAlone)
{
    const std::pair<QString, QString> parts[] = {{u"Mit_DeckBlatt"_s, u"Kilometerstand"_s},
                                                 {u"Mit_Fahrtenbuch"_s, u"Wohnung – Arbeit H"_s},
                                                 {u"Mit_Protokoll"_s, u"Frühere Fassung"_s}};
    for (const auto &[chosen, ownText] : parts) {
        cFormData data = sample(*contentOf(u"Fahrtenbuch"_s), 1);
        // All three switches are set each time, so that values from the sample don't turn on a
        // second part.
        for (const auto &[part, text] : parts)
            data.SetDocumentValue(part, part == chosen);
        const QString page = lastPage(u"Fahrtenbuch"_s, data);
        EXPECT_TRUE(page.contains(u"H = Huber, Petra"_s)) << page.toStdString();
        // Works both ways: the chosen part shows its own text, and the texts of the other two must
        // be absent.
        for (const auto &[part, text] : parts)
            EXPECT_EQ(page.contains(text), part == chosen) << text.toStdString() << page.toStdString();
    }
}

// Its first row follows no other, so that it names its day and where the journey began.
TEST_F(DeliveredForms, BeginALogbooksProtocolAnew)
{
    Dictionary content = *contentOf(u"Fahrtenbuch"_s);
    Dictionary journey = content.value(u"Fahrt"_s).toList()[0].value<Dictionary>();
    // The journey is the only one and ends where it began. If the protocol still compared its
    // first row with what the logbook printed before, day and place would look the same and be
    // left out.
    journey.set(u"FB_ZielOrt"_s, journey.value(u"FB_StartOrt"_s));
    journey.set(u"FB_ZielStrasse"_s, journey.value(u"FB_StartStrasse"_s));
    content.set(u"Fahrt"_s, QVariantList{QVariant::fromValue(journey)});
    // Everything after the title of the protocol. If the title is not on the last page, this is
    // empty and the expectation fails.
    const QString protocol =
        lastPage(u"Fahrtenbuch"_s, sample(content, 1)).section(u"Protokoll der Änderungen"_s, 1);
    EXPECT_TRUE(protocol.contains(u"Mo 02.03. 311 07:30–10:55 München, Marienplatz 4 – "_s))
        << protocol.toStdString();
}

TEST_F(DeliveredForms, ShowWhatIsPaidAboveTheSignatures)
{
    const auto form = byKey<cFormularNT>(context, errors, u"Reisebericht"_s);
    Dictionary content = *contentOf(form->name);
    QVariantList lines = content.value(u"Abrechnung"_s).toList();
    // Without bookings, the lines of the settlement alone decide where the page ends.
    content.set(u"Buchungsliste"_s, QVariantList());
    while (lines.size() < 40) {
        // Repeats the line before the last, so the last one keeps its place at the end.
        lines.insert(lines.size() - 1, lines[lines.size() - 2]);
        content.set(u"Abrechnung"_s, lines);
        const cFormData data = sample(content, 1);
        const auto paper = std::make_shared<cPrinterSetup>(PrinterSetup(), form->ausrichtung);
        const FormResult result = run({.form = *form, .data = {&data, 1}, .paper = paper});
        ASSERT_TRUE(result.isComplete);
        for (const cQJPrintSeite &page : result.documents[0].seiten) {
            const QString text = FormTest::textOf(page);
            // A page with the signatures must also show the payout. Pages without signatures pass.
            EXPECT_TRUE(!text.contains(u"Geprüft"_s) || text.contains(u"Auszahlung"_s)) << lines.size();
        }
    }
}

// The page that the build makes of it.
struct FormGuide : DeliveredForms {
    // If the manual can't be read, the page is empty. Both tests then fail, one because no name is
    // found, the other because the number of examples is wrong.
    const QString page = QString::fromUtf8(
        mFileSystem::ReadFile(manualFolder() + u"/Eigene Formulare.html"_s, errors).value_or(QByteArray()));

    // As somebody copies them from there. Each begins with the kind of print that it is for.
    std::vector<cFormularNT> examples() const
    {
        // The shortest match ends each example at its own closing tag. Other blocks of the page,
        // which don't begin with the group, are passed over.
        static const QRegularExpression example(u"<pre>(' Gruppe: .*?)</pre>"_s,
                                                QRegularExpression::DotMatchesEverythingOption);
        std::vector<cFormularNT> forms;
        for (const QRegularExpressionMatch &match : example.globalMatch(page)) {
            cFormularNT form(context);
            // The last word of the first line, which names the group, also serves as the name of
            // the form.
            form.name = match.captured(1).section(u'\n', 0, 0).section(u' ', -1);
            form.ausrichtung = cFormularNT::Hoch;
            // Going through HTML turns entities such as &lt; back into characters. The pre tags
            // are part of the match, because without them the line breaks would collapse into
            // spaces.
            form.source =
                QTextDocumentFragment::fromHtml(match.captured(0)).toPlainText().replace(u'\n', u'\r');
            forms.push_back(form);
        }
        return forms;
    }
};

TEST_F(FormGuide, KnowsAllCommandsAndFunctions)
{
    const cFormData data(context);
    cZBScriptFormular language(context, data, cPrinterSetup(PrinterSetup()));
    // The name must stand as a whole word: SetAreaMin in the text does not count for SetArea. The
    // entry "--" only separates groups in a list.
    for (const QString &name : language.GetListCommandNames() + language.ep.GetListFunctionsNames())
        EXPECT_TRUE(name == u"--" || page.contains(QRegularExpression(u"(?<!\\w)%1(?!\\w)"_s.arg(name))))
            << name.toStdString();
}

TEST_F(FormGuide, HasExamplesThatRun)
{
    // In the order in which the examples stand on the page, since they are matched by position. A
    // new example there needs an entry here, with the form whose sample data it can use.
    const struct {
        QString data;
        QStringList texts; // of the print with many rows
    } expected[] = {
        {u"Kostenbelege"_s, {u"Übertrag 25.913,50"_s, u"Summe 54.328,00"_s}},
        {u"Kostenbelege"_s, {u"Taxi 02.03.2026  107,70 Summe Taxi 107,70 Bewirtungskosten Kunden"_s}},
        {u"Fahrerliste"_s, {u"Seestrasse 12a"_s, u"8002 Zürich"_s}},
        {u"Reisebericht"_s, {u"bis Freitag"_s, u"überweisen."_s}},
    };
    const std::vector<cFormularNT> forms = examples();
    ASSERT_EQ(forms.size(), std::size(expected));
    for (size_t i = 0; i < forms.size(); ++i) {
        SCOPED_TRACE(i);
        const Dictionary content = *contentOf(expected[i].data);
        // The set with many rows comes first, because the texts are looked for in the first
        // document. The others show that the example also copes with no rows and with few.
        const std::vector<cFormData> data{sample(content, 40), sample(content, 0), sample(content, 1)};
        EXPECT_THAT(FormTest::said(check(forms[i], data[0])), IsEmpty());
        const FormResult result =
            run({.form = forms[i], .data = data, .paper = FormTest::paper(cFormularNT::Hoch)});
        EXPECT_THAT(FormTest::said(result.errors), IsEmpty());
        ASSERT_TRUE(result.isComplete);
        write(u"Beispiel %1"_s.arg(i + 1), result);
        QString printed;
        for (const cQJPrintSeite &page : result.documents[0].seiten)
            printed += FormTest::textOf(page) + u' ';
        for (const QString &part : expected[i].texts)
            EXPECT_TRUE(printed.contains(part))
                << part.toStdString() << " is not in " << printed.toStdString();
        for (const cQJPrintDokument &document : result.documents)
            EXPECT_THAT(document.hinweise, IsEmpty());
    }
}

TEST_F(DeliveredForms, LettersShareHeadAndSignatures)
{
    cFormularNT letter(context);
    letter.name = u"Brief"_s;
    // A form that is not in the database but includes two parts from it by their names. The
    // variables are declared before the first of them.
    letter.source = uR"(#BeginDocument
        dim Titel as text = "Reisekostenbericht 2026-014"
        dim Untertitel as text = ""
        dim Brief as boolean = TRUE
        dim Unterzeichner as text = "Reisende"
        #include "Gestaltung"
        #BeginGraphicsText
        SetArea(150)
        SetTextSize(16)
        SetTextBold(TRUE)
        SetTextColor(Schwarz)
        DrawText("Reisekostenbericht", 0, 50, PAGE_WIDTH, 80)
        #include "Unterschriften")"_s;
    // Only the data of the firm are given, so the shared parts have to manage without fields of a
    // document and without tables.
    print(letter, {sample({}, 1)});
}
