// What the program has written comes back equal: exported, imported into an empty database, and exported
// again.
#include "business/exchange/textexport.h"
#include "business/exchange/textimport.h"
#include "business/exchange/zuordnung.h"
#include "business/journeys/fahrt.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/trips/reisevorlage.h"
#include "core/files.h"
#include "core/progress.h"
#include "travellingfirm.h"

#include <QTemporaryDir>

namespace {

// Master data first: what others name comes before them.
const QStringList areas{u"Fahrer"_s,        u"Fahrzeuge"_s,     u"Länder"_s,  u"Pauschalen"_s,
                        u"Fahrtvorlagen"_s, u"Reisevorlagen"_s, u"Fahrten"_s, u"Belege"_s};

struct RoundTrip : TravellingFirm {
    const QTemporaryDir folder;

    QString pathOf(const QString &bereich) { return folder.filePath(bereich + u".txt"_s); }

    template <class Record>
    void store(Record record)
    {
        record.firma_id = context.GetFirmaID();
        ASSERT_TRUE(record.Save(errors)) << said();
    }

    void fill()
    {
        createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
        cFahrer hans(context);
        hans.personalNr = u"RE-2"_s;
        hans.vorname = u"Hans Peter"_s;
        hans.name = u"Zürcher"_s;
        hans.strasse = u"Zum \"Löwen\"; 'Hof', 3/4\""_s;
        hans.notizen = u"eins\nzwei\n\"drei\""_s;
        hans.pfverwenden = true;
        store(hans);
        cFahrzeug van(context);
        van.kennzeichen = u"BE 8"_s;
        van.gesamtgewicht = 3500;
        van.nutzlast = 1200;
        van.reifendruck = 2.4;
        van.tuev = QDate(2027, 5, 1);
        store(van);
        for (const int day : {1, 2, 3}) {
            cFahrt journey(context);
            journey.fahrzeug = RowId(1 + day % 2);
            journey.fahrer = QString(u"RE-2"_s);
            journey.fahrerName = u"Zürcher, Hans Peter"_s;
            journey.art = day;
            journey.datumvon = mDateTime::moment({2026, 3, day}, {8, 30});
            journey.datumbis = mDateTime::moment({2026, 3, day}, {9, 15});
            journey.kmstandabfahrt = day * 100;
            journey.kmstandankunft = (day + 2) * 100;
            journey.strecke = {{u"8000"_s, u"Zürich"_s, u"Weg 1"_s},
                               {u"1200"_s, u"Genève"_s, {}},
                               {{{}, u"Olten"_s, {}, u"Pause"_s}}};
            journey.grundderfahrt = u"Messe; \"Auto\""_s;
            store(journey);
        }
        cFahrtVorlage journeys(context);
        journeys.vorlagetext = u"Nach Genf"_s;
        journeys.fahrzeug = vehicle;
        journeys.fahrer = QString(u"Muster"_s);
        journeys.kmgefahren = 280;
        store(journeys);
        cReiseVorlage trips(context);
        trips.vorlagetext = u"Messe"_s;
        trips.ziellandID = cLand::GetLandID(context, errors, u"Italien"_s);
        store(trips);
        rate(Pauschalart::Ausland, 2, 12050, u"Italien"_s);
        rate(Pauschalart::Ausland, 1, 99, u"Atlantis"_s); // which comes with it
        cBeleg receipt(context);
        receipt.datum = QDate(2026, 3, 4);
        receipt.belegNr = u"RE-17"_s;
        receipt.belegtext = u"Taxi"_s;
        receipt.zahlungsart = u"Bargeld/Privateinlage"_s;
        receipt.waehrung = u"CHF"_s;
        receipt.betrag = 123450;
        receipt.kurs = 1;
        receipt.SetSumme(1050, errors);
        store(receipt);
    }

    template <class Definition>
    void define(Definition &definition, const QString &bereich, int format)
    {
        definition.bereich = bereich;
        definition.sepFeld = format % 3;
        definition.sepSatz = format % 3;
        definition.quoteText = format / 3;
        definition.plattform = (format + format / 3) % 3;
        Zuordnung fields = assignedFields(definition);
        const QStringList written = exportFields(bereich);
        for (AssignedField &field : fields)
            field.column =
                int(written.indexOf(sameText(field.name, u"Zwischenziele") ? u"Zwischenziel"_s : field.name));
        assignFields(definition, fields);
    }
    QList<QByteArray> exported(const QString &bereich, int format)
    {
        cExport definition(context);
        define(definition, bereich, format);
        definition.feldnamen = true;
        Progress progress;
        EXPECT_TRUE(cTextExport(context, definition, {}).write(pathOf(bereich), progress, errors)) << said();
        return mFileSystem::ReadFile(pathOf(bereich), errors).value_or(QByteArray()).split('\n');
    }
    void import(const QString &bereich, int format)
    {
        cImport definition(context);
        define(definition, bereich, format);
        definition.startZeile = 2;
        TextImport import(context, definition);
        ASSERT_TRUE(import.load(pathOf(bereich), errors)) << said();
        Progress progress;
        import.run(progress);
        for (const cImportRow &row : import.rows)
            ADD_FAILURE() << row.field.join(u'|').toStdString() << '\n' << row.message.toStdString();
    }
    // Only the firm itself, its currency and what no file brings.
    void empty()
    {
        for (const QString &table : {u"FAHRER"_s, u"FAHRZEUG"_s, u"LAND"_s, u"PAUSCHALE"_s, u"FAHRTVORLAGE"_s,
                                     u"REISEVORLAGE"_s, u"FAHRT"_s, u"BELEG"_s, u"KONTO"_s})
            execute(u"DELETE FROM "_s + table);
        firmsChanged();
    }
};

} // namespace

// Each separator with each qualifier, those without one last: they leave no line breaks.
TEST_F(RoundTrip, FilesComeBackEqual)
{
    fill();
    const QString notes = u"SELECT Notizen FROM FAHRER WHERE PersNr_id = 'RE-2'"_s;
    const QStringList written = selected(notes);
    for (int format = 8; format >= 0; --format) {
        SCOPED_TRACE(format);
        QList<QList<QByteArray>> before;
        for (const QString &bereich : areas)
            before << exported(bereich, format);
        empty();
        for (const QString &bereich : areas) {
            SCOPED_TRACE(bereich.toStdString());
            import(bereich, format);
        }
        EXPECT_EQ(selected(notes) == written, format >= 3);
        for (qsizetype i = 0; i < areas.size(); ++i) {
            const QList<QByteArray> after = exported(areas[i], format);
            ASSERT_EQ(after.size(), before[i].size());
            for (qsizetype line = 0; line < after.size(); ++line)
                EXPECT_EQ(after[line].toStdString(), before[i][line].toStdString());
        }
    }
}
