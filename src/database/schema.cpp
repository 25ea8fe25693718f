#include "database/schema.h"

#include "core/session.h"
#include "database/apppreferences.h"
#include "database/transaction.h"

#include <algorithm>
#include <sqlite3.h>

namespace {

struct Table {
    const char *name;
    const char *columns; // after _rowid, _timestamp and _version
    const char *indexed;
};

constexpr Table tables[] = {
    {"_SYS_APP_PREFERENCES", "key VARCHAR, value VARCHAR", ""},
    {"ATTACHMENT",
     "Firma_id INTEGER, Source INTEGER, Source_id INTEGER, Position INTEGER, Name VARCHAR, Depth "
     "INTEGER, Height INTEGER, Width INTEGER, Data BLOB, Preview BLOB, Comment VARCHAR",
     ""},
    {"ATTACHMENTITEM",
     "Firma_id INTEGER, Art VARCHAR, Groesse INTEGER, Name VARCHAR, Hinzugefuegt TIMESTAMP, Gesperrt "
     "BOOLEAN, Notizen VARCHAR, Source INTEGER, Source_id INTEGER",
     "Firma_id Art Source Source_id"},
    {"ATTACHMENTCHUNK", "Firma_id INTEGER, AttachmentItem_id INTEGER, Position INTEGER, Chunk BLOB",
     "Firma_id AttachmentItem_id"},
    {"ATTACHMENTALIAS",
     "Firma_id INTEGER, Art VARCHAR, Groesse INTEGER, Name VARCHAR, Hinzugefuegt TIMESTAMP, Data BLOB, "
     "Notizen VARCHAR",
     ""},
    {"ATTACHMENTALIAS_ART", "Firma_id INTEGER, AttachmentAlias_id INTEGER, DbEntity_id INTEGER, Art INTEGER",
     ""},
    {"BELEG",
     "Firma_id INTEGER, Reise_id INTEGER, Source_id INTEGER, Source INTEGER, Datum DATE, Gruppe "
     "VARCHAR, GruppeNr INTEGER, BelegNr VARCHAR, Referenz VARCHAR, Text VARCHAR, BewPersonen VARCHAR, "
     "TankMenge INTEGER, TankEinheit VARCHAR, BahnCard BOOLEAN, HotelAnkunft DATE, HotelTage INTEGER, "
     "Zahlungsart VARCHAR, Steuersatz VARCHAR, Betrag DOUBLE, SummeSW DOUBLE, SummeFW DOUBLE, Waehrung "
     "VARCHAR, Kurs DOUBLE, Faktor INTEGER, Kostenstelle VARCHAR, Notizen VARCHAR, KeinBeleg BOOLEAN, "
     "KeinePauschale BOOLEAN, Beleg_Art INTEGER",
     "Firma_id Reise_id BelegNr Text Zahlungsart"},
    {"BENUTZER",
     "Benutzername VARCHAR, Namenszeichen VARCHAR, Geschlecht VARCHAR, Kennwort VARCHAR, Funktion "
     "VARCHAR, Abteilung VARCHAR, KennwortLogin BOOLEAN, Telefon VARCHAR, Email VARCHAR, SignaturText "
     "VARCHAR, SignaturBild BLOB",
     ""},
    {"BENUTZERZUGRIFF", "Firma_id INTEGER, Benutzer_id INTEGER, Status INTEGER, Zugriff VARCHAR", ""},
    {"BUCHUNGSLISTE",
     "Firma_id INTEGER, Reise_id INTEGER, Konto_id INTEGER, KostenArt INTEGER, ZeilenArt INTEGER, Art "
     "VARCHAR, BuchungID VARCHAR, BuchungExport BOOLEAN, Datum DATE, Gruppe VARCHAR, GruppeNr INTEGER, "
     "BelegNr VARCHAR, Referenz VARCHAR, Text VARCHAR, Konto INTEGER, Steuersatz VARCHAR, SummeSW "
     "DOUBLE, SummeFW DOUBLE, Waehrung VARCHAR, Kurs DOUBLE, Faktor INTEGER, Kostenstelle1 VARCHAR, "
     "Kostenstelle2 VARCHAR, Notizen VARCHAR",
     "Firma_id Reise_id Konto_id BuchungID"},
    {"EXPORT", "App_id INTEGER, Name VARCHAR, Export VARCHAR", ""},
    {"FAHRER",
     "Firma_id INTEGER, Gruppe VARCHAR, GruppeNr INTEGER, PersNr_id VARCHAR, Matchcode VARCHAR, Status "
     "INTEGER, Anrede VARCHAR, Geschlecht VARCHAR, Vorname VARCHAR, Name VARCHAR, Zusatz VARCHAR, "
     "Strasse VARCHAR, Strasse_Nr VARCHAR, Plz VARCHAR, Ort VARCHAR, Land VARCHAR, Postfach_Plz "
     "VARCHAR, Postfach_Nr VARCHAR, PfVerwenden BOOLEAN, Telefon VARCHAR, Telefax VARCHAR, Email "
     "VARCHAR, Notizen VARCHAR, BankKonto VARCHAR, BankBlz VARCHAR, BankIBAN VARCHAR, BankBIC VARCHAR, "
     "BankName VARCHAR, BankInhaber VARCHAR, PauschaleKilometergeld INTEGER, PauschaleUebernachtung "
     "INTEGER, PauschaleVerpflegung INTEGER",
     "Firma_id PersNr_id Plz Matchcode"},
    {"FAHRT",
     "Firma_id INTEGER, Fahrt_id INTEGER, Status INTEGER, Gedruckt BOOLEAN, Fahrzeug_id INTEGER, "
     "Kennzeichen VARCHAR, Vorlagetext VARCHAR, PersNr_id VARCHAR, PersName VARCHAR, Art INTEGER, "
     "Kostenstelle VARCHAR, DatumVon TIMESTAMP, DatumBis TIMESTAMP, KmStandAbfahrt INTEGER, "
     "KmStandAnkunft INTEGER, FahrstrStartPlz VARCHAR, FahrstrStartOrt VARCHAR, FahrstrStartStrasse "
     "VARCHAR, FahrstrZielPlz VARCHAR, FahrstrZielOrt VARCHAR, FahrstrZielStrasse VARCHAR, "
     "Zwischenziel VARCHAR, GrundDerFahrt VARCHAR, Notizen VARCHAR",
     "Firma_id Fahrt_id Fahrzeug_id PersNr_id DatumVon DatumBis FahrstrStartPlz FahrstrStartOrt "
     "FahrstrStartStrasse FahrstrZielPlz FahrstrZielOrt FahrstrZielStrasse"},
    {"FAHRTPROTOKOLL",
     "Firma_id INTEGER, Fahrt_id INTEGER, Zaehler INTEGER, Status INTEGER, Gedruckt BOOLEAN, "
     "Fahrzeug_id INTEGER, Kennzeichen VARCHAR, PersNr_id VARCHAR, PersName VARCHAR, Art INTEGER, "
     "Vorlagetext VARCHAR, Kostenstelle VARCHAR, DatumVon TIMESTAMP, DatumBis TIMESTAMP, "
     "KmStandAbfahrt INTEGER, KmStandAnkunft INTEGER, FahrstrStartPlz VARCHAR, FahrstrStartOrt "
     "VARCHAR, FahrstrStartStrasse VARCHAR, FahrstrZielPlz VARCHAR, FahrstrZielOrt VARCHAR, "
     "FahrstrZielStrasse VARCHAR, Zwischenziel VARCHAR, GrundDerFahrt VARCHAR, Notizen VARCHAR",
     "Firma_id Fahrt_id Fahrzeug_id PersNr_id DatumVon DatumBis"},
    {"FAHRTVORLAGE",
     "Firma_id INTEGER, Vorlagetext VARCHAR, Fahrzeug_id INTEGER, PersNr_id VARCHAR, Art INTEGER, "
     "KmFahrt INTEGER, Kostenstelle VARCHAR, FahrstrStartPlz VARCHAR, FahrstrStartOrt VARCHAR, "
     "FahrstrStartStrasse VARCHAR, FahrstrZielPlz VARCHAR, FahrstrZielOrt VARCHAR, FahrstrZielStrasse "
     "VARCHAR, Zwischenziel VARCHAR, GrundDerFahrt VARCHAR",
     "Firma_id Vorlagetext Fahrzeug_id PersNr_id FahrstrStartPlz FahrstrZielPlz"},
    {"FAHRZEUG",
     "Firma_id INTEGER, Fahrzeug_id INTEGER, FahrgstNr_id VARCHAR, Kennzeichen VARCHAR, Art INTEGER, "
     "Status INTEGER, AnfangKmStand INTEGER, Typ VARCHAR, Typengenehmigung VARCHAR, Leistung INTEGER, "
     "Kraftstoff VARCHAR, Brief VARCHAR, Hubraum INTEGER, Reifendruck DOUBLE, Gesamtgewicht INTEGER, "
     "Nutzlast INTEGER, Historisch BOOLEAN, Erstzulassung DATE, UebernahmeFirma DATE, AbgangFirma "
     "DATE, Tuev DATE, LetzterTuev DATE, Notizen VARCHAR",
     "Firma_id Fahrzeug_id Kennzeichen FahrgstNr_id"},
    {"FILTER_SET",
     "Firma_id INTEGER, User_id INTEGER, ContentKlasse INTEGER, FilterKlasse VARCHAR, Bezeichnung "
     "VARCHAR, Beschreibung VARCHAR, XMLString VARCHAR",
     "Firma_id"},
    {"FIRMA",
     "Name VARCHAR, Zusatz VARCHAR, Geschaeftsfuehrer VARCHAR, Strasse VARCHAR, Plz VARCHAR, Ort "
     "VARCHAR, Telefon VARCHAR, Telefax VARCHAR, Email VARCHAR, Internet VARCHAR, Registergericht "
     "VARCHAR, Registernummer VARCHAR, BankKonto VARCHAR, BankBlz VARCHAR, BankIBAN VARCHAR, BankBIC "
     "VARCHAR, BankName VARCHAR, UStPflicht BOOLEAN, UStIDNummer VARCHAR, Farbe VARCHAR, FALand "
     "VARCHAR, FABundesland VARCHAR, Kontenplan VARCHAR, KontenplanID INTEGER, WJBegin DATE, Waehrung "
     "VARCHAR",
     ""},
    {"FORMULAR_NT",
     "Firma_id INTEGER, Name VARCHAR, Gruppe INTEGER, Land INTEGER, Beschreibung VARCHAR, Aktiviert "
     "BOOLEAN, System BOOLEAN, Ausrichtung INTEGER",
     ""},
    {"FORMULARSOURCE_NT", "Firma_id INTEGER, Formular_id INTEGER, Source BLOB", ""},
    {"IMPORT", "App_id INTEGER, Name VARCHAR, Import VARCHAR", ""},
    {"KONTO",
     "Firma_id INTEGER, System BOOLEAN, Status BOOLEAN, Typ INTEGER, Gruppe INTEGER, Bezeichnung "
     "VARCHAR, Nummer INTEGER, Steuersatz VARCHAR, Bemerkung VARCHAR",
     "Firma_id Nummer Bezeichnung Steuersatz Typ"},
    {"KOSTENSTELLE", "Firma_id INTEGER, Name VARCHAR, Beschreibung VARCHAR, Bemerkung VARCHAR",
     "Firma_id Name"},
    {"LAND",
     "Firma_id INTEGER, Land_id INTEGER, Name VARCHAR, Gruppe INTEGER, ISOCode VARCHAR, Status "
     "BOOLEAN, GueltigAb DATE, GueltigBis DATE",
     "Firma_id Land_id"},
    {"MAIL",
     "Firma_id INTEGER, AttachmentAlias_ids VARCHAR, BccRecipient VARCHAR, Creator_id INTEGER, Body "
     "VARCHAR, CcRecipient VARCHAR, FromAddress VARCHAR, MailServer_ID INTEGER, MailStatus INTEGER, "
     "Recipient VARCHAR, Send BOOLEAN, SendDate TIMESTAMP, SendMessage VARCHAR, Signature BOOLEAN, "
     "SignatureText VARCHAR, Size INTEGER, SizeAlias INTEGER, Subject VARCHAR",
     "Firma_id"},
    {"MEDIA",
     "Firma_id INTEGER, Name VARCHAR, Art INTEGER, Farbtiefe INTEGER, Hoehe INTEGER, Breite INTEGER, "
     "Notizen VARCHAR, Grafik BLOB, Vorschau BLOB",
     ""},
    {"PAUSCHALE",
     "Firma_id INTEGER, System BOOLEAN, ILand_id INTEGER, ALand_id INTEGER, ALandName VARCHAR, Art "
     "INTEGER, Typ INTEGER, Name VARCHAR, Beschreibung VARCHAR, Satz VARCHAR, Einheit VARCHAR",
     "Firma_id ALand_id ALandName Art Typ"},
    {"PREF", "Kind VARCHAR, User_ID INTEGER, Name VARCHAR, Type VARCHAR, Value VARCHAR", "User_ID"},
    {"REISE",
     "Firma_id INTEGER, Reise_id INTEGER, Entwurf BOOLEAN, Gruppe VARCHAR, GruppeNr INTEGER, "
     "Vorlagetext VARCHAR, ReiseNr VARCHAR, Status INTEGER, Fahrzeug_id INTEGER, Fahrzeugart INTEGER, "
     "Fahrzeugstatus INTEGER, AuswahlFahrzeug INTEGER, Kennzeichen VARCHAR, PersNr_id VARCHAR, "
     "PersName VARCHAR, PersStatus INTEGER, Mitfahrer VARCHAR, Art INTEGER, Kostenstelle VARCHAR, "
     "DatumVon TIMESTAMP, DatumBis TIMESTAMP, KmStandAbfahrt INTEGER, KmStandAnkunft INTEGER, "
     "KmGefahren INTEGER, KmPrivat INTEGER, KmArbeit INTEGER, StartPlz VARCHAR, StartOrt VARCHAR, "
     "StartStrasse VARCHAR, ZielPlz VARCHAR, ZielOrt VARCHAR, ZielStrasse VARCHAR, ZielLandID INTEGER, "
     "Zwischenziel VARCHAR, GrundDerReise VARCHAR, Notizen VARCHAR, UEAbrechnung INTEGER, SBAbrechnung "
     "BOOLEAN, UebersteuerungKMP INTEGER, UebersteuerungKMP_erlauben BOOLEAN, UebersteuerungUEP "
     "INTEGER, UebersteuerungUEP_erlauben BOOLEAN, UebersteuerungVP INTEGER, UebersteuerungVP_erlauben "
     "BOOLEAN",
     "Firma_id Reise_id Fahrzeug_id PersNr_id ReiseNr DatumVon DatumBis StartPlz StartOrt StartStrasse "
     "ZielPlz ZielOrt ZielStrasse ZielLandID"},
    {"REISEFAHRT", "Firma_id INTEGER, Reise_id INTEGER, Fahrt_id INTEGER, Fahrzeug_id INTEGER",
     "Firma_id Reise_id Fahrt_id Fahrzeug_id"},
    {"REISEVORLAGE",
     "Firma_id INTEGER, Vorlagetext VARCHAR, Kostenstelle VARCHAR, Fahrzeug_id INTEGER, PersNr_id "
     "VARCHAR, KmFahrt INTEGER, Art INTEGER, ReiseStartPlz VARCHAR, ReiseStartOrt VARCHAR, "
     "ReiseStartStrasse VARCHAR, ReiseZielPlz VARCHAR, ReiseZielOrt VARCHAR, ReiseZielStrasse VARCHAR, "
     "ReiseZielLandID INTEGER, GrundDerReise VARCHAR, Zwischenziel VARCHAR",
     "Firma_id Fahrzeug_id PersNr_id ReiseStartPlz ReiseZielPlz ReiseZielLandID"},
    {"SMTPSERVER",
     "Authentication INTEGER, Benutzer_id INTEGER, ConnectionType INTEGER, SMTPConnectionMode INTEGER, "
     "Description VARCHAR, Password VARCHAR, PortNumber INTEGER, SecureTransfer BOOLEAN, ServerName "
     "VARCHAR, GlobalUserScope BOOLEAN, SenderEMailAddress VARCHAR, SenderEMailBCC BOOLEAN, UserName "
     "VARCHAR",
     ""},
    {"STEUERSATZ",
     "Firma_id INTEGER, Name VARCHAR, Beschreibung VARCHAR, Typ INTEGER, Prozent INTEGER, Berechnung "
     "BOOLEAN, NASteuerProzent INTEGER, NANettoProzent INTEGER",
     "Firma_id Name"},
    {"TEXTBAUSTEIN", "Firma_id INTEGER, Name VARCHAR, Text VARCHAR", "Firma_id"},
    {"TAGESPAUSCHALE",
     "Firma_id INTEGER, Reise_id INTEGER, Datum DATE, Abwesenheit INTEGER, Verpflegung VARCHAR, "
     "KuerzungPauschal BOOLEAN, VPauschale INTEGER, UEPauschale INTEGER, VLand VARCHAR, UELand "
     "VARCHAR, UEPrivat BOOLEAN, GrenzeHin TIMESTAMP, GrenzeZurueck TIMESTAMP",
     "Firma_id Reise_id"},
    {"VORSCHUSS",
     "Firma_id INTEGER, Reise_id INTEGER, DatumErhalten DATE, BetragErhaltenSW DOUBLE, "
     "BetragErhaltenFW DOUBLE, WaehrungErhalten VARCHAR, KursErhalten DOUBLE, FaktorErhalten INTEGER, "
     "DatumZurueck DATE, BetragZurueckSW DOUBLE, BetragZurueckFW DOUBLE, WaehrungZurueck VARCHAR, "
     "KursZurueck DOUBLE, FaktorZurueck INTEGER, Notizen VARCHAR",
     "Firma_id Reise_id"},
    {"VORGABEN",
     "Firma_id INTEGER, AL_FB_StandardFahrer VARCHAR, AL_FB_StandardFahrt VARCHAR, "
     "AL_FB_StandardBericht VARCHAR, AL_FB_DruckMark BOOLEAN, AL_FB_FrageDruckMark BOOLEAN, "
     "AL_FB_ReiseBearbeiten BOOLEAN, AL_FB_FrageReiseBearbeiten BOOLEAN, AL_FB_StartpunktSetzen "
     "BOOLEAN, AL_FB_StartAdresse BOOLEAN, AL_FB_StartDatum INTEGER, AL_RK_StandardFahrer VARCHAR, "
     "AL_RK_StandardReise VARCHAR, AL_RK_StandardBericht VARCHAR, AL_RK_StandardBerechnung INTEGER, "
     "AL_RK_StartAdresse BOOLEAN, AL_RK_StartDatum INTEGER, AL_RK_BrummiRegel BOOLEAN, "
     "AL_RK_ExportMark BOOLEAN, AL_RK_FrageExportMark BOOLEAN",
     "Firma_id"},
    {"WAEHRUNG",
     "Firma_id INTEGER, ISOCode VARCHAR, Name VARCHAR, Zeichen VARCHAR, Faktor INTEGER, Kurs DOUBLE",
     "Firma_id"},
};

// Indices for what is done all day with years of data; losing one harms nothing. The rank is how many of
// 100,000 rows have the same value in the first column, in the first two and so on.
struct Index {
    const char *table;
    const char *columns;
    const char *rank = nullptr;
};

constexpr Index furtherIndices[] = {
    // The lists of the program in their order, and the next number of a journey.
    {"FAHRT", "Firma_id, Fahrzeug_id, Fahrt_id, Status", "90000 5000 1 1"},
    {"FAHRTPROTOKOLL", "Firma_id, Fahrzeug_id, Fahrt_id, Zaehler", "90000 5000 2 1"},
    // The chain of a vehicle's journeys.
    {"FAHRT", "Fahrzeug_id, KmStandAbfahrt", "5000 1"},
    {"FAHRT", "Fahrzeug_id, KmStandAnkunft", "5000 1"},
    {"REISE", "Firma_id, DatumVon", "90000 30"},
    {"BELEG", "Firma_id, Datum, BelegNr", "90000 30 1"},
    // The next number of a group.
    {"BELEG", "Firma_id, Gruppe, GruppeNr", "90000 30000 1"},
    {"REISE", "Firma_id, Gruppe, GruppeNr", "90000 30000 1"},
    // What belongs to a journey.
    {"BELEG", "Source_id"},
    {"REISEFAHRT", "Fahrzeug_id, Fahrt_id", "5000 1"},
    // The folders of mails, without a look at their texts.
    {"MAIL", "MailStatus, Firma_id, SendDate, Creator_id"},
    // What was entered before.
    {"BELEG", "Firma_id, TankEinheit", "90000 30000"},
    {"FAHRT", "Firma_id, GrundDerFahrt", "90000 20"},
    {"REISE", "Firma_id, GrundDerReise", "90000 20"},
    // Where a cost centre is named.
    {"FAHRT", "Kostenstelle"},
    {"REISE", "Kostenstelle"},
    {"BELEG", "Kostenstelle"},
    {"BUCHUNGSLISTE", "Kostenstelle1"},
    {"BUCHUNGSLISTE", "Kostenstelle2"},
};

const QString preferencesTable = u"_SYS_APP_PREFERENCES"_s;

// Texts are found, sorted and compared without regard to letter case.
QString definition(const Table &table)
{
    QString columns = QString::fromLatin1(table.columns);
    columns.replace(u"VARCHAR"_s, u"VARCHAR COLLATE NOCASE"_s);
    const QString name = QString::fromLatin1(table.name);
    const bool mayExist = name == preferencesTable || name == u"PREF"_s;
    return u"CREATE TABLE %1%2(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, %3)"_s.arg(
        mayExist ? u"IF NOT EXISTS "_s : QString(), name, columns);
}

bool isThere(const Database &database, ErrorList &errors)
{
    return database.isOpen() || fail(errors, u"Die Datenbanktabellen können nicht erzeugt werden (100)!"_s);
}

bool run(Database &database, const QString &sql, ErrorList &errors)
{
    return database.execute(sql) || database.addError(errors);
}

QString nameOf(const Index &index)
{
    return u"idx_"_s + QString::fromLatin1(index.table).toLower() + u'_' +
           QString::fromLatin1(index.columns).replace(u", "_s, u"_"_s);
}

bool createFurther(Database &database, ErrorList &errors)
{
    return std::ranges::all_of(furtherIndices, [&](const Index &index) {
        return run(database,
                   u"CREATE INDEX IF NOT EXISTS %1 ON %2 (%3)"_s.arg(
                       nameOf(index), QString::fromLatin1(index.table), QString::fromLatin1(index.columns)),
                   errors);
    });
}

// A firm has most of the rows, a vehicle many journeys: SQLite, which takes all indices for equally good,
// would read its journeys of all years for those of a month. These are the rows of its own table for that.
QString ranks()
{
    QString rows = u"SELECT tbl_name, name, '100000 ' || rank FROM sqlite_master JOIN "
                   "(SELECT 'Firma_id' AS indexed, 90000 AS rank UNION ALL SELECT 'Fahrzeug_id', 5000) "
                   "ON name = 'idx_' || lower(tbl_name) || '_' || indexed"_s;
    for (const Index &index : furtherIndices) {
        if (index.rank)
            rows += u" UNION ALL SELECT '%1', '%2', '100000 %3'"_s.arg(
                QString::fromLatin1(index.table), nameOf(index), QString::fromLatin1(index.rank));
    }
    return rows;
}

// A server of another version refuses ranks that it doesn't know, and goes on with its own.
bool rankIndices(Database &database, ErrorList &errors)
{
    Transaction share(database, errors);
    const auto run = [&](const QString &sql) { return database.execute(sql); };
    return std::ranges::all_of(mOpenDatabase::rankingStatements(), run)
               ? share.commit()
               : database.errorCode() == SQLITE_AUTH || database.addError(errors);
}

// Not so when another program has counted the rows instead.
bool areRanked(Database &database)
{
    const QString rows = u"SELECT idx || stat FROM %1 ORDER BY 1"_s;
    const Rows wanted =
        database.select(u"WITH ranks(tbl, idx, stat) AS (%1) "_s.arg(ranks()) + rows.arg(u"ranks"_s));
    const Rows present = database.select(rows.arg(u"sqlite_stat1"_s));
    return wanted.ok() && present.ok() && wanted.texts() == present.texts();
}

} // namespace

QStringList mOpenDatabase::rankingStatements()
{
    const QString readAnew = u"ANALYZE sqlite_master"_s; // and creates the table
    return {readAnew, u"DELETE FROM sqlite_stat1"_s, u"INSERT INTO sqlite_stat1 "_s + ranks(), readAnew};
}

bool mOpenDatabase::CreateTablesSQLite(Database &database, ErrorList &errors, bool withPreferences)
{
    if (!isThere(database, errors))
        return false;
    for (const Table &table : tables) {
        if ((withPreferences || table.name != preferencesTable) && !run(database, definition(table), errors))
            return false;
    }
    for (const auto &[key, value] :
         {std::pair{u"SchemaVersion"_s, schemaVersion}, std::pair{u"PrintFormUpdate"_s, printFormUpdate}}) {
        if (!setAppPreference(database, key, QString::number(value)))
            return database.addError(errors);
    }
    return CreateIndizesSQLite(database, errors);
}

bool mOpenDatabase::CreateIndizesSQLite(Database &database, ErrorList &errors)
{
    if (!isThere(database, errors))
        return false;
    for (const Table &table : tables) {
        const QString name = QString::fromLatin1(table.name);
        for (const QString &column : QString::fromLatin1(table.indexed).split(u' ', Qt::SkipEmptyParts)) {
            // One index has been created under another table's name ever since.
            const QString owner = column == u"ReiseZielLandID"_s ? u"reise"_s : name.toLower();
            if (!run(database, u"CREATE INDEX IF NOT EXISTS idx_%1_%2 ON %3 (%2)"_s.arg(owner, column, name),
                     errors))
                return false;
        }
    }
    return createFurther(database, errors) && rankIndices(database, errors);
}

bool mOpenDatabase::AddMissingIndices(ErrorList &)
{
    Database &business = *Session::current().business;
    const QStringList there =
        business.select(u"SELECT name FROM sqlite_master WHERE type = 'index'"_s).texts();
    const auto isThere = [&](const Index &index) { return there.contains(nameOf(index)); };
    if (std::ranges::all_of(furtherIndices, isThere) && areRanked(business))
        return true;
    ErrorList unseen; // the database can be used all the same
    Transaction transaction(business, unseen);
    if (transaction.isOpen() && CreateIndizesSQLite(business, unseen))
        transaction.commit();
    return true;
}

bool mOpenDatabase::DropAllIndicesSQLite(Database &database, ErrorList &errors)
{
    const Rows names = database.select(
        u"SELECT name FROM sqlite_master WHERE type = 'index' AND name LIKE 'idx\\_%' ESCAPE '\\'"_s);
    if (!names.ok())
        return database.addError(errors);
    for (const QString &name : names.texts()) {
        if (!run(database, u"DROP INDEX "_s + quotedName(name), errors))
            return false;
    }
    return true;
}
