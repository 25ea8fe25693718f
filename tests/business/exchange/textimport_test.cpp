#include "business/exchange/textimport.h"

#include "business/exchange/textexport.h"
#include "business/exchange/zuordnung.h"
#include "business/journeys/fahrt.h"
#include "core/files.h"
#include "core/progress.h"
#include "travellingfirm.h"

#include <QTemporaryDir>

namespace {

struct TextImports : TravellingFirm {
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"import.txt"_s);
    cImport definition{context};
    Progress progress;
    std::unique_ptr<TextImport> import;
    ImportResult result;

    TextImports()
    {
        definition.sepFeld = cTextDefinition::Semikolon;
        definition.quoteText = cTextDefinition::Doppelt;
        definition.plattform = mString::Utf8;
        definition.startZeile = 2;
    }
    void begin() { createWithTraveller(Edition::Zephon, u"Deutschland"_s, u"EUR"_s); }

    // The first line names the fields.
    bool load(const QString &bereich, const QStringList &lines)
    {
        definition.bereich = bereich;
        definition.zuordnung.clear();
        const QStringList names = lines.first().split(u';');
        Zuordnung fields = assignedFields(definition);
        for (AssignedField &field : fields)
            field.column = int(names.indexOf(field.name));
        assignFields(definition, fields);
        EXPECT_TRUE(mFileSystem::WriteFile(path, lines.join(u'\n').toUtf8(), errors));
        import = std::make_unique<TextImport>(context, definition);
        return import->load(path, errors);
    }
    // How many of them were saved.
    int run(const QString &bereich, const QStringList &lines)
    {
        EXPECT_TRUE(load(bereich, lines)) << said();
        return run();
    }
    int run()
    {
        result = import->run(progress);
        return result.imported;
    }
    QStringList notes() const
    {
        QStringList notes;
        for (const cErrorLog &note : result.notes)
            notes << note.msg;
        return notes;
    }
    QStringList messages() const
    {
        QStringList messages;
        for (const cImportRow &row : import->rows)
            messages << row.message;
        return messages;
    }
};

} // namespace

TEST_F(TextImports, MakeJourneysOfWhatATrackingDeviceWrites)
{
    begin();
    const QString header =
        u"Kennzeichen;DatumVon;UhrzeitVon;UhrzeitBis;KmGefahren;FahrstrStartOrt;FahrstrZielOrt;"
        "GrundDerFahrt"_s;
    EXPECT_EQ(run(u"Fahrten"_s, {header, u"ZH 7;03.02.2026;08:30;09:00;12;Bern;Thun;Kunde"_s,
                                 u"ZH 7;02.02.2026;08:30;09:00;20;Bern;Thun;Kunde"_s}),
              2)
        << messages().join(u'\n').toStdString();
    EXPECT_EQ(
        selected(u"SELECT DatumVon || ' ' || KmStandAbfahrt || '-' || KmStandAnkunft FROM FAHRT ORDER BY "
                 "DatumVon"_s),
        (QStringList{u"2026-02-02 08:30:00 1-21"_s, u"2026-02-03 08:30:00 21-33"_s}));
    EXPECT_EQ(notes().last(), u"Es wurden 2 Fahrten importiert!");
}
