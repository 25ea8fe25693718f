/*
 * Checks the stepwise conversion of old databases, once for each of two editions. One test
 * compares the values of every version below the current one with those of its successor and
 * expects exactly the listed columns to differ. Another runs queries against chosen versions and
 * compares the rows as text. The last one looks up stored export and import definitions at the
 * current version. The expectations stand in constant tables or in the test itself, and
 * OldVersions supplies the databases, which are opened read-only.
 */
#include "olddatabases.h"

#include <QMap>

namespace {

// The values of each column by row.
using Content = QMap<QString, QMap<RowId, QString>>;

// The result is keyed by "TABLE.column" and then by _rowid, so a value can be found again in
// another database even if its column has moved within the table. Entries come into being only
// with a row, so an empty table leaves no trace, and neither do its columns.
Content contentOf(const QString &path)
{
    ErrorList errors;
    const auto database = Database::open(path, {}, Database::ReadOnly, errors);
    Content content;
    // The tables are taken from the database itself, so those that a later version adds are read
    // without a change here. The filter on the type keeps out indexes, which also have rows in
    // sqlite_master but can't be selected from.
    for (const QString &table :
         database->select(u"SELECT name FROM sqlite_master WHERE type = 'table'"_s).texts()) {
        const Rows rows = database->select(u"SELECT * FROM "_s + table);
        for (const Rows::Row row : rows) {
            // Counting starts at 1 because column 0 is expected to be _rowid, which already serves
            // as the key. Values are kept as text, so a change of type alone, such as '7' becoming
            // 7, doesn't show up in a comparison; that is why held asks for typeof(GruppeNr)
            // separately.
            for (int i = 1; i < rows.columns().size(); ++i)
                content[table + u'.' + rows.columns()[i]][row.integer(u"_rowid"_s)] = row.value(i).toString();
        }
    }
    return content;
}

// Where rows have other values, apart from what is new or gone.
QStringList changedColumns(const Content &before, const Content &after)
{
    QStringList columns;
    // Walking over the older content leaves new columns and rows out. FIRMA.Kontenplan, for
    // example, doesn't exist in version 1 but does in version 2, so the step from 1 doesn't report
    // it; the step from 6 finds it on both sides and does.
    for (const auto &[column, rows] : before.asKeyValueRange()) {
        const auto differs = [&, &column = column](const auto &row) {
            // The old value is also the default of the lookup, so a row that is gone compares
            // equal to itself and doesn't count. If row 5 held "a" and no longer exists, value(5,
            // "a") gives "a", and nothing differs.
            return after.contains(column) && after[column].value(row.first, row.second) != row.second;
        };
        // One differing row is enough to name the column, and it is named once however many rows
        // differ. The preferences hold the schema version in their value column, which has to
        // change with each step and would otherwise turn up in every result.
        if (std::ranges::any_of(rows.asKeyValueRange(), differs) && column != u"_SYS_APP_PREFERENCES.value")
            columns << column;
    }
    return columns;
}

// The version before the step, and which columns it changes; the second text is for the Zephon edition alone.
struct Changed {
    // The step leads from this version to the next one, so an entry with 6 describes the
    // difference between versions 6 and 7.
    int from;
    // Names are separated by spaces. The Zephon text comes on top of the first one and doesn't
    // replace it: from version 8, Tollwick expects two columns and Zephon those two and five more.
    const char16_t *columns, *zephon = u"";
};
// A version without an entry, such as 2 or 3, is still tested and must change no existing value.
// Where a text runs over several literals, the space at the end of each part matters, since the
// compiler joins them directly and two names would become one.
constexpr Changed changed[] = {
    {1, u"KONTO.Bemerkung KONTO.Bezeichnung PAUSCHALE.Satz"},
    {4, u"BELEG.Datum BUCHUNGSLISTE.Datum TAGESPAUSCHALE.Datum"},
    {6,
     u"BELEG.HotelAnkunft BELEG.Text BUCHUNGSLISTE.Text FAHRT.DatumBis FAHRT.DatumVon FAHRT.Zwischenziel "
     "FAHRTPROTOKOLL.DatumBis FAHRTPROTOKOLL.DatumVon FIRMA.Kontenplan FIRMA.KontenplanID KONTO.Bezeichnung "
     "KONTO.Nummer PAUSCHALE.Name REISE.Zwischenziel"},
    {8, u"BELEG.Reise_id KONTO.Gruppe",
     u"BELEG.Text KONTO.Bemerkung KONTO.Bezeichnung KONTO.Nummer KONTO.Steuersatz"},
    {11, u"", u"BELEG.Text KONTO.Bezeichnung"},
    {12, u"BUCHUNGSLISTE.BuchungID EXPORT.Export LAND.Name PAUSCHALE.Beschreibung TAGESPAUSCHALE.UELand "
         "TAGESPAUSCHALE.VLand"},
    {13,
     u"IMPORT.Import LAND.GueltigAb LAND.GueltigBis LAND.Name PAUSCHALE.Beschreibung TAGESPAUSCHALE.UELand "
     "TAGESPAUSCHALE.VLand",
     u"KONTO.Gruppe"},
    {17, u"PREF.Name"},
    {20, u"EXPORT.Export"},
    {23, u"EXPORT.Export", u"BELEG.Text KONTO.System"},
    {24, u"LAND.Name PAUSCHALE.ALandName PAUSCHALE.Beschreibung TAGESPAUSCHALE.KuerzungPauschal "
         "TAGESPAUSCHALE.UELand TAGESPAUSCHALE.VLand TAGESPAUSCHALE.Verpflegung"},
    {27, u"EXPORT.Export IMPORT.Import"},
};

// Tells which edition an entry of held applies to. Edition itself has no value for both, hence a
// separate type.
enum Editions { Both, OnlyTollwick, OnlyZephon };

// What a version holds, its rows in lines.
struct Held {
    // The query sees the result of the step that leads to this version: what the step from 6
    // changes is checked with 7.
    int version;
    Editions editions;
    // Each query yields a single column, so several values are put together with ||. As || gives
    // NULL as soon as one operand is NULL, columns that may be NULL are wrapped in IFNULL where
    // the rest of the row matters.
    const char *sql, *rows;
};
constexpr Held held[] = {
    {2, Both, "SELECT Satz FROM PAUSCHALE WHERE Firma_id = 2 AND Art = 3",
     R"(3029529600\2400\3061065600\2450)"},
    {2, Both, "SELECT DISTINCT Kontenplan || KontenplanID FROM FIRMA", "DATEV SKR 030"},
    {2, Both,
     "SELECT Typ || ' ' || Bezeichnung || ' ' || Nummer || ' ' || IFNULL(Bemerkung, '') FROM KONTO WHERE "
     "Firma_id = 2 AND Bezeichnung IN ('Vorschuss', 'Verrechnungskonto Reisekosten', 'Durchlaufende Posten')",
     "3 Verrechnungskonto Reisekosten 1590 Verrechnungskonto für Übergabe an die Buchhaltung\n3 Vorschuss "
     "1530 "},
    {5, Both, "SELECT BuchungID || ' ' || KostenArt FROM BUCHUNGSLISTE WHERE Firma_id = 2",
     "upi1 0\nKUR2 5\nKUR3 4\nBEL4 3\nABZ5 6\nXYZ6 0"},
    {5, Both, "SELECT DISTINCT Datum FROM BELEG", "2012-12-31"},

    {7, Both,
     "SELECT Firma_id || AL_RK_StandardBericht || AL_FB_FrageDruckMark FROM VORGABEN ORDER BY Firma_id",
     "11;1;1;1;1;1;11\n21;1;1;1;1;1;11\n31;1;1;1;1;1;11"},
    {7, Both, "SELECT Text || ' ' || HotelAnkunft || ' ' || HotelKuerzungFrueh FROM BELEG WHERE Firma_id = 2",
     "Hotel Übernachtung Arbeitnehmer/in 2012-03-01 0\nFlug Arbeitnehmer/in  0\n"
     "Hotel Übernachtung Unternehmer/in 2012-12-29 1\nFlug Unternehmer/in  0\nHotel Verpflegung "
     "Unternehmer/in  0\n"
     "Geschenke bis 35 EUR  0\nInternet/Telefax  0"},
    {7, Both, "SELECT DatumVon || ' ' || DatumBis || ' ' || Zwischenziel FROM FAHRT WHERE Firma_id = 2",
     "2012-03-01 08:15:00 2012-03-01 09:20:00 8000\\Zürich\\Gasse 1\\\\Bern\\\\\\\n"
     "2012-03-02 00:00:00 irgendwann "},
    {7, Both, "SELECT Kontenplan || KontenplanID FROM FIRMA", "<unbekannt>2\nDATEV SKR 030\n<unbekannt>2"},
    {7, Both,
     "SELECT Firma_id || Bezeichnung || Nummer || Steuersatz || Gruppe FROM KONTO WHERE Firma_id < 3 AND "
     "Bezeichnung IN ('Flug Unternehmer/in', 'Taxi bis 50 km Unternehmer/in', 'Hotel Übernachtung "
     "Arbeitnehmer/in') ORDER BY Firma_id, Bezeichnung",
     "1Flug Unternehmer/in0-2\n1Hotel Übernachtung Arbeitnehmer/in7-1\n1Taxi bis 50 km Unternehmer/in0VSt72\n"
     "2Flug Unternehmer/in4673VSt192\n2Hotel Übernachtung Arbeitnehmer/in4666-1\n2Taxi bis 50 km "
     "Unternehmer/in4673VSt72"},
    {7, Both, "SELECT Name FROM PAUSCHALE WHERE Firma_id = 2 AND Art = 4",
     "ÜPA_ET\nÜPA_RCH\nÜPA_RMM\nÜPA_SO\nÜPA_USA_UEB\nÜPA_CL\nVPA_RMM\nVPA_X"},

    {9, OnlyTollwick, "SELECT COUNT(*) FROM KONTO WHERE Bezeichnung IN ('Auszahlung Reisekosten')", "0"},
    {9, OnlyZephon,
     "SELECT Bezeichnung || ' ' || Nummer || ' ' || IFNULL(Bemerkung, '') FROM KONTO WHERE Firma_id = 2 AND "
     "Bezeichnung IN ('Auszahlung Reisekosten', 'Geschenke abzugsfa\u0308hig', 'Mautgebühren', 'Parken') "
     "ORDER BY Nummer",
     "Auszahlung Reisekosten 1360 \nParken 4550 Laufende Kfz - Betriebskosten\nMautgebühren 4560 \n"
     "Geschenke abzugsfa\u0308hig 4630 Geschenke abzugsfa\u0308hig ohne § 37b EStG"},
    {9, OnlyZephon, "SELECT COUNT(*) FROM BELEG WHERE Text = 'Geschenke abzugsfa\u0308hig'", "3"},
    {9, Both,
     "SELECT Gruppe || group_concat(Bezeichnung) FROM (SELECT * FROM KONTO WHERE Firma_id = 2 AND Gruppe IN "
     "(3, 4, 5) ORDER BY Bezeichnung) GROUP BY Gruppe",
     "3Parken,Tanken,Öl/Reparatur\n4BahnCard,Telefon,Visa\n5Bargeld/Privateinlage"},
    {9, Both, "SELECT DISTINCT Source || ' ' || Source_id || ' ' || Reise_id FROM BELEG WHERE Source = 12",
     "12 1 0\n12 2 0\n12 3 0"},

    {11, Both, "SELECT DISTINCT typeof(GruppeNr) FROM FAHRER", "integer"},
    {12, Both,
     "SELECT Name || Status FROM BELEG JOIN FAHRT ON FAHRT._rowid = BELEG.Source_id JOIN ATTACHMENTITEM AS "
     "Bon ON Bon.Source_id = BELEG._rowid WHERE BELEG.Source = 11",
     "Bon0\nBon0\nBon0"},
    {12, Both, "SELECT Name FROM ATTACHMENTITEM ORDER BY Name", "Bon\nBon\nBon\nPlan"},
    {12, OnlyZephon, "SELECT Text FROM BELEG WHERE Text LIKE 'Hotel%Unternehmer/in' AND HotelAnkunft <> ''",
     "Hotel Übernachtung Unternehmer/in\nHotel Übernachtung Unternehmer/in\nHotel Unternehmer/in"},

    {13, Both, "SELECT VLand FROM TAGESPAUSCHALE WHERE Firma_id = 2 AND Reise_id = 2",
     "Ägypten\n Chile\nUSA (New York Staat,  Los Angeles)"},
    {13, OnlyTollwick, "SELECT Name || ALandName FROM PAUSCHALE WHERE Firma_id = 2 AND Art = 4",
     "ÜPA_ETÄgypten\nÜPA_RCH Chile\nÜPA_RMMMali\nÜPA_SOSomalia\nÜPA_USA_UEBUSA (Boston)\nÜPA_CLSri "
     "Lanka\nVPA_RMMMali"},
    {13, OnlyZephon, "SELECT Name || ALandName || ALand_id FROM PAUSCHALE WHERE Firma_id = 2 AND Art = 4",
     "ÜPA_ETÄgypten1\nÜPA_RCH Chile2\nÜPA_RMMMali3\nÜPA_SOSomalia4\nÜPA_USA_UEBUSA (Boston)6\nÜPA_CLSri "
     "Lanka10\nVPA_RMMMali3"},
    {13, Both, "SELECT BuchungID FROM BUCHUNGSLISTE WHERE Firma_id = 2",
     "upi1\nVOR2\nVOR3\nBEL4\nSAB5\nXYZ6"},
    {13, Both, "SELECT BuchungID FROM BUCHUNGSLISTE WHERE Text = 'Abzug'", "ABZ7"},

    {14, Both, "SELECT ZielLandID FROM REISE WHERE Firma_id = 2", "0\n1\n0"},
    {14, Both, "SELECT Art FROM BUCHUNGSLISTE WHERE Firma_id = 2",
     "Übernachtungskosten\nzu verrechnender Vorschuss\n\nPorto's\nSachbezug Frühstück\n"},
    {14, Both, "SELECT Name FROM LAND WHERE Firma_id = 2 AND Status",
     "Ägypten\n Chile\nUSA (New York Staat, Los Angeles)"},
    {14, Both, "SELECT DISTINCT Status FROM LAND WHERE Name = 'Mali'", "0"},
    {14, Both,
     "SELECT ISOCode || Gruppe || GueltigAb || GueltigBis FROM LAND WHERE Firma_id = 2 AND ISOCode <> ''",
     "PL12010-01-012011-12-31"},

    {18, Both, "SELECT Geschlecht FROM FAHRER WHERE Firma_id = 2", "m\nw"},
    {18, Both, "SELECT Name FROM PREF", "CBXStartPlz_Keep\nLBBrowser_ColumnOrder\nY"},
    {20, Both, "SELECT IFNULL(SMTPConnectionMode, 'NULL') FROM SMTPSERVER", "0\n-1\nNULL"},
    {21, Both, "SELECT DISTINCT AL_FB_StartDatum || AL_RK_StartDatum FROM VORGABEN", "02"},

    {24, OnlyZephon,
     "SELECT Text FROM BELEG WHERE Source = 12 AND Text LIKE '%Verpflegung%' AND BelegNr IS NULL",
     "Hotel Verpflegung Unternehmer/in\nHotel Verpflegung Unternehmer/in\nHotel Verpflegung Unternehmer/in"},
    {24, OnlyZephon,
     "SELECT Bezeichnung || System FROM KONTO WHERE Firma_id = 3 AND Bezeichnung IN ('Porto', 'Parken', "
     "'Telefon', 'BahnCard', 'Flug Arbeitnehmer/in', 'Reisekosten Arbeitn. Kilometergelderstattung', 'Visa')",
     "Flug Arbeitnehmer/in0\nVisa1\nBahnCard0\nTelefon0\nReisekosten Arbeitn. Kilometergelderstattung0"},
    {24, OnlyZephon, "SELECT Name FROM LAND WHERE Firma_id = 3",
     "Ägypten\n Chile\nMali\nUSA\nUSA (New York Staat, Los Angeles)\nPolen (Warschau, Krakau)"},
    {24, OnlyZephon, "SELECT Name FROM PAUSCHALE WHERE Firma_id = 3",
     "VPI_ZG24\nÜPA_ET\nÜPA_RCH\nÜPA_RMM\nVPA_RMM\nMeine"},

    {25, Both,
     "SELECT Datum || VLand || ALandName || ALand_id FROM TAGESPAUSCHALE AS t JOIN PAUSCHALE AS p ON "
     "p.Firma_id = t.Firma_id AND ALandName = VLand WHERE t.Firma_id = 2",
     "2012-12-29ÄgyptenÄgypten1\n2012-12-30ChileChile2"},
    {25, Both, "SELECT Datum || Verpflegung || KuerzungPauschal FROM TAGESPAUSCHALE WHERE Firma_id = 2",
     "2012-03-01A0\n2012-03-021\n2012-12-290\n2012-12-30F1\n2012-12-31FA1"},
    {27, Both, "SELECT BuchungID || Referenz FROM BUCHUNGSLISTE WHERE Firma_id = 2 AND Referenz <> ''",
     "upi1ReiseNr. R1\nBEL4ReiseNr. R2\nSAB5ReiseNr. "},
    {28, Both, "SELECT Name FROM ATTACHMENT", "Logo"},
    {27, Both, "SELECT Name FROM PREF", "CBXStartPlz_Keep\nY"},
};

// The parameter is the edition, which the tests get from GetParam().
struct Steps : testing::TestWithParam<Edition> {};

} // namespace

// Every other value stays as it was.
TEST_P(Steps, ChangeOnlyWhatTheyAreFor)
{
    // Ends one short of schemaVersion, because each round also needs the version after it.
    for (int version = 1; version < schemaVersion; ++version) {
        QStringList expected;
        for (const Changed &step : changed) {
            // A match replaces the list and doesn't add to it, so a version should have only one
            // entry in changed. SkipEmptyParts turns an empty text into no names at all; without
            // it, splitting "" would give one empty name, and Tollwick would wait for a nameless
            // column in the step from 11.
            if (step.from == version)
                expected = QString::fromUtf16(step.columns).split(u' ', Qt::SkipEmptyParts) +
                           QString::fromUtf16(GetParam() == Edition::Zephon ? step.zephon : u"")
                               .split(u' ', Qt::SkipEmptyParts);
        }
        // The earlier side comes from file(), which the other tests read too, the later one from
        // untouched(). The comparison works in both directions: a listed column that stays the
        // same fails just like an unlisted one that changes. Order doesn't matter, and a failure
        // prints the version and lets the loop go on to the next.
        EXPECT_THAT(changedColumns(contentOf(OldVersions::file(GetParam(), version)),
                                   contentOf(OldVersions::untouched(GetParam(), version + 1))),
                    testing::UnorderedElementsAreArray(expected))
            << version;
    }
}

TEST_P(Steps, BringValuesToTheirNewForm)
{
    for (const Held &value : held) {
        // Skips what belongs to the other edition alone. A Zephon run leaves out OnlyTollwick, a
        // Tollwick run OnlyZephon, and Both passes in either case.
        if (value.editions == (GetParam() == Edition::Zephon ? OnlyTollwick : OnlyZephon))
            continue;
        ErrorList errors;
        const auto database =
            Database::open(OldVersions::file(GetParam(), value.version), {}, Database::ReadOnly, errors);
        // Rows are joined by line breaks, so their order counts, and so do empty ones. The text
        // for Art in version 14 stands for six rows, of which the third and the last are empty. No
        // row at all and one empty row both give "" and can't be told apart here. Both literals go
        // through fromUtf8 because they contain umlauts.
        EXPECT_EQ(database->select(QString::fromUtf8(value.sql)).texts().join(u'\n'),
                  QString::fromUtf8(value.rows))
            << value.version << ": " << value.sql;
    }
}

// Each item of a user's definition says where it stood when the definition was stored.
TEST_P(Steps, PutTheItemsOfDefinitionsInTheirNewPlaces)
{
    ErrorList errors;
    // Opened at the current version, so the definitions have been through all the steps, not just
    // one.
    const auto database =
        Database::open(OldVersions::file(GetParam(), schemaVersion), {}, Database::ReadOnly, errors);
    // The first entry spells out std::pair, which settles the type for the others given in plain
    // braces. The first text names the table and the definition, the second gives the items
    // expected in it.
    for (const auto &[name, items] :
         {std::pair{u"Export 22 1"_s, u"0 false 2  1 1 1 1 8 9 false 18 19 20 false 14"_s},
          {u"Export 23 13"_s, u"0 false 2  1 1 1 1 8 9 14 19 20 21 false 15"_s},
          {u"Export 24 13"_s, u"0 false 2  1 1 1 1 8 9 14 19 20 21 false 15"_s},
          {u"Export 23 21"_s, u"0 false 2  1 1 1 1 8 9 14 19 20 21 false 15"_s},
          {u"Export 26 21"_s, u"0 false 2  1 1 1 1 8 9 14 19 20 21 22 23"_s},
          {u"Import 20 1"_s, u"0 false 2  1 1 1 1 8 9 10 11 12 13 14 false 15 16 17 18 19"_s}}) {
        // The first word is the table, the rest the start of the stored name: "Export 22 1" gives
        // the table Export and the key "22 1 false".
        const QString table = name.section(u' ', 0, 0), key = name.section(u' ', 1) + u" false"_s;
        // The column is called like its table, so arg() fills in both places marked %1 at once.
        // Names of tables can't be bound as parameters, while the key can. If no such definition
        // exists, value(0) returns an empty string, and the comparison below fails instead of
        // reading past the end.
        const QString packed =
            database->select(u"SELECT %1 FROM %1 WHERE Name = ?"_s.arg(table), {key}).texts().value(0);
        // Takes out each run of two spaces and an apostrophe before comparing. Other double spaces
        // stay, such as the one after the 2 in the expected texts, where an empty item was joined.
        EXPECT_EQ(mString::CLOBToArray(packed).join(u' ').remove(u"  '"_s), items) << name.toStdString();
    }
}

// Without this line GoogleTest would have no parameter to run the tests with. Three tests and two
// editions make six runs.
INSTANTIATE_TEST_SUITE_P(Editions, Steps, testing::Values(Edition::Tollwick, Edition::Zephon));
