// Databases of all versions that can be converted. The first one is filled here, and each step makes the next.
#pragma once

#include "business/conversion/olddatabase.h"
#include "business/conversion/steps.h"
#include "core/edition.h"
#include "core/progress.h"
#include "core/text.h"
#include "database/convertdatabase.h"
#include "database/schema.h"
#include "database/transaction.h"
#include "version1.h"

#include "database/files.h"

// Firms in three countries with the same content.
constexpr auto content1 = R"(
INSERT INTO FIRMA (_rowid, _version, Name, FALand, Waehrung, WJBegin) VALUES
    (1, 1, 'Alpen AG', 'Schweiz', 'CHF', '2012-01-01 00:00:00'),
    (2, 1, 'Küsten''s GmbH', 'Deutschland', 'EUR', '2012-01-01 00:00:00'),
    (3, 1, 'Donau KG', 'Österreich', 'EUR', '2012-01-01 00:00:00');
INSERT INTO STEUERSATZ (_version, Firma_id, Name, Berechnung)
    WITH v(c1) AS (VALUES
    ('-'), ('VSt7'))
    SELECT 1, _rowid, c1, 'true' FROM FIRMA, v;
INSERT INTO STEUERSATZ (_version, Firma_id, Name, Berechnung) VALUES (1, 2, 'VSt19', 'true');

INSERT INTO KONTO (_version, Firma_id, System, Typ, Bezeichnung, Nummer, Steuersatz, Bemerkung)
    WITH v(c1, c2, c3, c4) AS (VALUES
    (0, 'Bus/Bahn bis 50 km', 4661, 1), (0, 'Bus/Bahn über 50 km', 4662, 2), (0, 'Flug', 4662, 3),
    (0, 'Taxi bis 50 km', 4663, 4), (0, 'Taxi über 50 km', 4663, 5), (0, 'Verpflegung Hotel', 4664, 6),
    (0, 'Hotel', 4660, 7), (0, 'Telefax/Fernschreiber', 4920, 8), (0, 'Tanken', 4530, 9),
    (0, 'Öl/Reparatur', 4540, 10), (0, 'Parken', 4550, 11), (0, 'Arbeitsessen', 4140, 12),
    (0, 'Bewirtungskosten', 4650, 13), (0, 'Geschenke bis 35 EUR', 4630, 14), (0, 'Porto', 4910, 15),
    (1, 'Bargeld/Privateinlage', 1890, 16), (1, 'Visa', 1201, 17), (1, 'BahnCard', 1202, 18),
    (1, 'Telefon', 1203, 19), (2, 'Reisekosten Arbeitn. Kilometergelderstattung', 4668, 20),
    (3, 'Durchlaufende Posten', 1590, 21), (3, 'Verrechnungskonto Lohn u. Gehalt', 1755, 22))
    SELECT 1, _rowid, 'true', c1, c2, CASE _rowid WHEN 2 THEN c3 ELSE c4 END, '-', ''
    FROM FIRMA, v;

INSERT INTO LAND (_version, Firma_id, Land_id, Name)
    WITH v(c1, c2) AS (VALUES
    (1, 'A' || char(776) || 'gypten'), (2, ' Chile'), (3, 'Mali'), (4, 'Somalia'), (5, 'USA'),
    (6, 'USA (Boston)'), (7, 'USA (New York Staat,  Los Angeles)'), (8, 'São Tomé u. Príncipe'), (9, ''),
    (10, 'Sri Lanka'), (11, 'Polen (Warschau, Krakau)'))
    SELECT 1, _rowid, c1, c2 FROM FIRMA, v;
INSERT INTO PAUSCHALE (_version, Firma_id, System, ILand_id, ALand_id, Art, Typ, Name, Beschreibung, Satz, Einheit)
    WITH v(c1, c2, c3, c4, c5, c6) AS (VALUES
    (0, 3, 4, 'VPI_ZG24', 'Verpflegungspauschale Inland', '3029529600\24\3061065600\24.5'),
    (1, 4, 1, 'ÜPA_ET', 'A' || char(776) || 'gypten, Übernachtung', '3029529600\50'),
    (2, 4, 1, 'ÜPA_RCH', ' Chile, Übernachtung ', '3029529600\60'),
    (3, 4, 1, 'ÜPA_RMM', 'Mali, Übernachtung', '3029529600\70'),
    (4, 4, 1, 'ÜPA_SO', 'Somalia, Übernachtung', '3029529600\80'),
    (6, 4, 1, 'ÜPA_USA', 'USA (Boston) ab 2012, Übernachtung', '3029529600\90'),
    (10, 4, 1, 'ÜPA_CL', 'Sri Lanka, Übernachtung', '3029529600\100'),
    (3, 4, 4, 'VPA_RMM', 'Verpflegung', '3029529600\10'), (99, 4, 4, 'VPA_X', 'Verpflegung', '3029529600\10'))
    SELECT 1, _rowid, 'true', CASE _rowid WHEN 1 THEN 3 ELSE _rowid - 1 END, c1, c2, c3, c4,
    c5, c6, Waehrung FROM FIRMA, v;

INSERT INTO FAHRER (_version, Firma_id, Gruppe, GruppeNr, PersNr_id, Matchcode, Status, Anrede, Name)
    WITH v(c1, c2, c3, c4) AS (VALUES
    ('7', 0, 'Rot', 'Herrn'), ('8', 1, 'Blau', 'Frau'))
    SELECT 1, _rowid, '', c1, c1, c3, c2, c4, c3 FROM FIRMA, v;
INSERT INTO FAHRZEUG (_version, Firma_id, FahrgstNr_id, Kennzeichen, Art, Status, AnfangKmStand, Tuev)
    SELECT 1, _rowid, 'X' || _rowid, 'ZH ' || _rowid, 1, 0, 1, '2013-05-31 00:00:00' FROM FIRMA;

INSERT INTO REISE (_version, Firma_id, Reise_id, Gruppe, GruppeNr, ReiseNr, Status, Fahrzeug_id, PersNr_id,
    PersStatus, Art, DatumVon, DatumBis, Zwischenziel, GrundDerReise, UEAbrechnung, SBAbrechnung)
    WITH v(c1, c2, c3, c4, c5, c6, c7) AS (VALUES
    (1, '7', 0, 1, '2012-03-01 06:30:00', '2012-03-02 20:15:00', '8000\Zürich\Gasse 1'),
    (2, '8', 1, 2, '2012-12-29 08:00:00', '2012-12-31 18:00:00', '1\A\a\2\B\b'),
    (3, '7', 0, 3, '2012-05-01 00:00:00', '2012-05-01 00:00:00', ''))
    SELECT 1, _rowid, c1, 'R', c1, 'R' || c1, 0, _rowid, c2, c3, c4, c5,
    c6, c7, 'Messe  ''12', 2, 'true' FROM FIRMA, v;
INSERT INTO TAGESPAUSCHALE (_version, Firma_id, Reise_id, Datum, Verpflegung, VPauschale, UEPauschale, VLand, UELand)
    WITH v(c1, c2, c3, c4, c5) AS (VALUES
    (1, '2012-03-01 00:00:00', 'A', 0, NULL), (1, '2012-03-02 00:00:00', '', 1, NULL),
    (2, '2012-12-29 00:00:00', '', 0, 'A' || char(776) || 'gypten'), (2, '2012-12-30 00:00:00', '', 0, ' Chile'),
    (2, '2012-12-31 00:00:00', 'AF', 1, 'USA (New York Staat,  Los Angeles)'))
    SELECT 1, _rowid, c1, c2, c3, 0, c4, IFNULL(c5, FALand), IFNULL(c5, FALand)
    FROM FIRMA, v;
INSERT INTO BELEG (_version, Firma_id, Reise_id, Datum, BelegNr, Text, HotelAnkunft, HotelTage, HotelKuerzung,
    Zahlungsart, Steuersatz, Betrag, SummeSW, SummeFW, Waehrung, Notizen)
    WITH v(c1, c2, c3, c4, c5, c6, c7) AS (VALUES
    (1, 1, 'Hotel', '1.3.2012', 1, 'false', 'Visa'), (1, 2, 'Flug', '', 0, NULL, 'Telefon'),
    (2, 3, 'Hotel', '29.12.2012', 2, 'true', 'Visa'), (2, 4, 'Flug', '', 0, 'false', 'BahnCard'),
    (2, 5, 'Verpflegung Hotel', '', 0, 'false', 'Visa'), (3, 6, 'Geschenke bis 35 EUR', '', 0, 'false', 'Visa'),
    (3, 7, 'Telefax/Fernschreiber', '', 0, 'false', 'Visa'))
    SELECT 1, _rowid, c1, '2012-12-31 00:00:00', 'B' || c2, c3, c4, c5, c6, c7,
    'VSt7', c2 * 1000, c2 * 1000, c2 * 1000, Waehrung, 'zwei  Leerzeichen' FROM FIRMA, v;
INSERT INTO BUCHUNGSLISTE (_version, Firma_id, Reise_id, Konto_id, ZeilenArt, BuchungID, BuchungExport, Datum, Text,
    SummeSW)
    WITH v(c1, c2, c3, c4, c5) AS (VALUES
    (1, 1, 'upi1', 'true', 'Übernachtungskosten Arbeitnehmer/in'),
    (1, 4, 'KUR2', 'false', 'Erhaltener Vorschuss'), (1, 4, 'KUR3', 'false', NULL),
    (2, 3, 'BEL4', 'true', 'Porto''s, BelegNr. 5'), (9, 2, 'ABZ5', 'true', 'Sachbezug Frühstück'),
    (2, 2, 'XYZ6', NULL, ''))
    SELECT 1, _rowid, c1, 1, c2, c3, c4, '2012-12-31 00:00:00', c5, 1000 FROM FIRMA, v;

INSERT INTO FAHRT (_version, Firma_id, Fahrt_id, Status, Fahrzeug_id, PersNr_id, Art, DatumVon, DatumBis,
    KmStandAbfahrt, KmStandAnkunft, Zwischenziel)
    WITH v(c1, c2, c3, c4, c5) AS (VALUES
    (1, 0, '2012-03-01 08:15:37', '2012-03-01 09:20:59', '8000\Zürich\Gasse 1\Bern'),
    (2, 1, '2012-03-02', 'irgendwann', ''))
    SELECT 1, _rowid, c1, c2, _rowid, '7', 2, c3, c4,
    c1 * 10, c1 * 10 + 10, c5 FROM FIRMA, v;
INSERT INTO FAHRTPROTOKOLL (_version, Firma_id, Fahrt_id, Zaehler, Status, Fahrzeug_id, DatumVon, DatumBis)
    SELECT 1, Firma_id, Fahrt_id, 1, 0, Fahrzeug_id, DatumVon, DatumBis FROM FAHRT;
INSERT INTO FAHRTVORLAGE (_version, Firma_id, Vorlagetext, Fahrzeug_id, Art) SELECT 1, _rowid, 'Post', _rowid, 2
    FROM FIRMA;
INSERT INTO REISEVORLAGE (_version, Firma_id, Vorlagetext, Art) SELECT 1, _rowid, 'Messe', 2 FROM FIRMA;

INSERT INTO BENUTZER (_version, Benutzername, Namenszeichen) VALUES (1, 'Anna', 'an');
INSERT INTO BENUTZERZUGRIFF (_version, Firma_id, Benutzer_id, Status, ZeitraumVon) VALUES (1, 1, 1, 2, '2012-01-01');
INSERT INTO PREF (Kind, User_ID, Name, Type, Value) VALUES
    ('pList_cEditFahrtenDaten', 1, 'EFStartPlz_Keep', 'Boolean', 'true'),
    ('pList_Reisen', 1, 'LBBrowser_ColumnWidths_Standard', 'String', '1'),
    ('pList_Belege_1', 1, 'LBBrowser_ColumnOrder', 'String', '1'), ('pList_X', 1, 'Y', 'String', 'Z  z');
)";

// What only databases of that version could hold.
struct Later {
    int version;
    const char *sql;
};
constexpr Later contentLater[] = {
    {5, "INSERT INTO ATTACHMENT (Firma_id, Name) VALUES (1, 'Logo')"},
    {9, "INSERT INTO BELEG (Firma_id, Source, Source_id, Text, SummeSW) SELECT Firma_id, 11, _rowid, 'Tanken', 500 "
        "FROM FAHRT"},
    {9, "INSERT INTO ATTACHMENTITEM (Firma_id, Name, Source, Source_id) SELECT Firma_id, 'Bon', 18, _rowid FROM "
        "BELEG WHERE Source = 11"},
    {9, "UPDATE KONTO SET Bezeichnung = 'Hotel Unternehmer/in' WHERE Bezeichnung = 'Hotel Übernachtung Unternehmer/in' "
        "AND Firma_id = 2"},
    {9, "INSERT INTO KONTO (Firma_id, System, Typ, Bezeichnung) VALUES (3, 1, 0, 'Hotel Unternehmer/in')"},
    {9, "UPDATE BELEG SET Text = 'Hotel Unternehmer/in' WHERE Text = 'Hotel Übernachtung Unternehmer/in' "
        "AND Firma_id > 1"},
    {9, "INSERT INTO SMTPSERVER (SecureTransfer) VALUES (1), (0), (NULL)"},
    {9, "INSERT INTO MAIL (Firma_id, Subject, Source) VALUES (1, 'Spesen', 12)"},
    {9, "CREATE TABLE EMAIL_ATTACHMENT(_rowid INTEGER PRIMARY KEY, Mail_id INTEGER)"},
    {9, "INSERT INTO ATTACHMENTITEM (Firma_id, Name, Source, Source_id) VALUES (1, 'Plan', 12, 999)"},
    {12, "INSERT INTO BUCHUNGSLISTE (Firma_id, Reise_id, ZeilenArt, BuchungID, Text) VALUES (1, 1, 2, 'ABZ7', 'Abzug')"},
    {13, "UPDATE TAGESPAUSCHALE SET UELand = NULL WHERE Reise_id = 1"},
    {14, "INSERT INTO KONTO (Firma_id, System, Typ, Bezeichnung) SELECT _rowid, 1, 0, 'Verpflegung Hotel' FROM FIRMA"},
    {14, "INSERT INTO BELEG (Firma_id, Source, Source_id, Text) SELECT _rowid, 12, 2, 'Verpflegung Hotel' FROM FIRMA"},
    {14, "INSERT INTO LAND (Firma_id, Land_id, Name) VALUES (1, 12, 'Chile')"},
    {23, "UPDATE REISE SET ZielLandID = 5 WHERE Reise_id = 3"},
    {23, "UPDATE BUCHUNGSLISTE SET Konto_id = (SELECT _rowid FROM KONTO WHERE Firma_id = BUCHUNGSLISTE.Firma_id AND "
         "Bezeichnung = 'Reisekosten Arbeitn. Kilometergelderstattung')"},
    {23, "INSERT INTO PAUSCHALE (Firma_id, System, ILand_id, ALand_id, ALandName, Art, Typ, Name, Satz) SELECT _rowid, "
         "0, CASE _rowid WHEN 1 THEN 3 ELSE _rowid - 1 END, 3, 'Mali', 4, 2, 'Meine', '3029529600\\1' FROM FIRMA"},
    {26, "INSERT INTO FILTER_SET (Firma_id, Bezeichnung, FilterKlasse) VALUES (1, 'Meine', 'cFilterReisen')"},
};

class OldVersions {
public:
    static QString file(Edition edition, int version) { return of(edition).path(version); }
    // As the step has left it, without what only databases of that version hold.
    static QString untouched(Edition edition, int version) { return file(edition, version) + u" neu"_s; }

private:
    static const OldVersions &of(Edition edition) // made once for each
    {
        static const OldVersions tollwick(Edition::Tollwick), zephon(Edition::Zephon);
        return edition == Edition::Tollwick ? tollwick : zephon;
    }

    explicit OldVersions(Edition kind)
    {
        const Edition before = edition();
        setEdition(kind);
        QFile(path(1)).open(QIODevice::WriteOnly);
        change(path(1), [](Database &database, ErrorList &errors) {
            fill(database);
            OldDatabase(database, errors).makePlain();
        });
        for (int version = 1;; ++version) {
            change(path(version), [&](Database &database, ErrorList &) { addLater(database, version); });
            if (version == schemaVersion)
                break;
            QFile::copy(path(version), path(version + 1));
            change(path(version + 1), [&](Database &database, ErrorList &errors) {
                OldDatabase old(database, errors);
                Progress silent;
                mConvertDatabase::RunStep(old, version, silent);
            });
            QFile::copy(path(version + 1), path(version + 1) + u" neu"_s);
        }
        setEdition(before);
    }

    template <typename Work>
    static void change(const QString &path, Work work)
    {
        ErrorList errors;
        const auto database = Database::open(path, {}, Database::ReadWrite, errors);
        Transaction transaction(*database, errors);
        work(*database, errors);
        if (!transaction.commit() || !errors.isEmpty())
            ADD_FAILURE() << path.toStdString() << ": " << cErrorLog::LogToString(errors).toStdString();
    }
    static void addLater(Database &database, int version)
    {
        for (const Later &later : contentLater) {
            if (later.version == version)
                execute(database, QString::fromUtf8(later.sql));
        }
        for (const auto &[since, items] : {std::pair{1, 22}, {13, 23}, {13, 24}, {21, 23}, {21, 26}}) {
            if (since == version)
                addDefinition(database, u"Export"_s, items);
        }
        if (version == 1)
            addDefinition(database, u"Import"_s, 20);
    }
    static void execute(Database &database, const QString &sql, const QVariantList &values = {})
    {
        if (!database.execute(sql, values))
            ADD_FAILURE() << sql.toStdString() << ": " << database.errorMessage().toStdString();
    }
    static void fill(Database &database)
    {
        for (const char *script : {version1, content1}) {
            for (const QString &sql : QString::fromUtf8(script).split(u";\n"_s, Qt::SkipEmptyParts))
                execute(database, sql);
        }
    }
    // Most items say where they stood; some have to be numbers. One came with the program, the other is the user's.
    static void addDefinition(Database &database, const QString &column, int size)
    {
        for (const QString &system : {u"true"_s, u"false"_s}) {
            QStringList items;
            for (int i = 0; i < size; ++i)
                items << (i >= 4 && i <= 7 ? u"1"_s : u"%1  '"_s.arg(i));
            items[1] = system;
            execute(database, u"INSERT INTO %1 (Name, %1) VALUES (?, ?)"_s.arg(column),
                    {u"%1 %2 %3"_s.arg(size).arg(mConvertDatabase::SchemaVersion(database)).arg(system),
                     mString::ArrayToCLOB(items)});
        }
    }
    QString path(int version) const { return m_folder.filePath(QString::number(version)); }

    QTemporaryDir m_folder;
};
