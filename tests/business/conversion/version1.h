// The tables of a database of version 1, the first one that can be converted.
#pragma once

// One SQL script of many statements, meant for an empty database: no CREATE has IF NOT EXISTS, so
// a second run would fail at the first table. Each table begins with _rowid, which SQLite fills in
// itself when an INSERT leaves it out, as the one for SchemaVersion does. That row is the only one
// created here. contentOf() in the tests relies on _rowid being the first column. References such
// as Firma_id are plain integers without a foreign key, so SQLite doesn't check them.
// FAHRER.GruppeNr is still VARCHAR here, but integer by version 11.
constexpr auto version1 = R"(
CREATE TABLE _SYS_APP_PREFERENCES(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, key
    VARCHAR, value VARCHAR);
INSERT INTO _SYS_APP_PREFERENCES (key, value) VALUES ('SchemaVersion', '1');

CREATE TABLE BELEG(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    Reise_id INTEGER, Datum TIMESTAMP, Gruppe VARCHAR, GruppeNr INTEGER, BelegNr VARCHAR, Text VARCHAR,
    TankMenge INTEGER, TankEinheit VARCHAR, BahnCard BOOLEAN, HotelAnkunft VARCHAR, HotelTage INTEGER,
    HotelKuerzung BOOLEAN, Zahlungsart VARCHAR, Steuersatz VARCHAR, Betrag DOUBLE, SummeSW DOUBLE, SummeFW
    DOUBLE, Waehrung VARCHAR, Kurs DOUBLE, Faktor INTEGER, Kostenstelle VARCHAR, Notizen VARCHAR);
CREATE INDEX idx_beleg_Firma_id ON BELEG (Firma_id);
CREATE INDEX idx_beleg_Reise_id ON BELEG (Reise_id);
CREATE INDEX idx_beleg_Text ON BELEG (Text);

CREATE TABLE BENUTZER(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Benutzername
    VARCHAR, Namenszeichen VARCHAR, Geschlecht VARCHAR, Kennwort VARCHAR, Funktion VARCHAR, Abteilung
    VARCHAR, KennwortLogin BOOLEAN, Telefon VARCHAR, Email VARCHAR, SignaturText VARCHAR, SignaturBild
    BLOB);

CREATE TABLE BENUTZERZUGRIFF(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Benutzer_id INTEGER, Status INTEGER, ZeitraumVon TIMESTAMP, ZeitraumBis TIMESTAMP, Zugriff
    VARCHAR);

CREATE TABLE BUCHUNGSLISTE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Reise_id INTEGER, Konto_id INTEGER, ZeilenArt INTEGER, BuchungID VARCHAR, BuchungExport
    BOOLEAN, Datum TIMESTAMP, Gruppe VARCHAR, GruppeNr INTEGER, BelegNr VARCHAR, Text VARCHAR, Konto
    INTEGER, Steuersatz VARCHAR, SummeSW DOUBLE, SummeFW DOUBLE, Waehrung VARCHAR, Kurs DOUBLE, Faktor
    INTEGER, Kostenstelle1 VARCHAR, Kostenstelle2 VARCHAR, Notizen VARCHAR);
CREATE INDEX idx_buchungsliste_Reise_id ON BUCHUNGSLISTE (Reise_id);

CREATE TABLE EXPORT(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, App_id INTEGER, Name
    VARCHAR, Export VARCHAR);

CREATE TABLE FAHRER(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    Gruppe VARCHAR, GruppeNr VARCHAR, PersNr_id VARCHAR, Matchcode VARCHAR, Status INTEGER, Anrede VARCHAR,
    Vorname VARCHAR, Name VARCHAR, Zusatz VARCHAR, Strasse VARCHAR, Strasse_Nr VARCHAR, Plz VARCHAR, Ort
    VARCHAR, Land VARCHAR, Postfach_Plz VARCHAR, Postfach_Nr VARCHAR, PfVerwenden BOOLEAN, Telefon VARCHAR,
    Telefax VARCHAR, Email VARCHAR, Notizen VARCHAR);

CREATE TABLE FAHRT(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    Fahrt_id INTEGER, Status INTEGER, Fahrzeug_id INTEGER, Kennzeichen VARCHAR, PersNr_id VARCHAR, PersName
    VARCHAR, Art INTEGER, Kostenstelle VARCHAR, DatumVon TIMESTAMP, DatumBis TIMESTAMP, KmStandAbfahrt
    INTEGER, KmStandAnkunft INTEGER, FahrstrStartPlz VARCHAR, FahrstrStartOrt VARCHAR, FahrstrStartStrasse
    VARCHAR, FahrstrZielPlz VARCHAR, FahrstrZielOrt VARCHAR, FahrstrZielStrasse VARCHAR, Zwischenziel
    VARCHAR, GrundDerFahrt VARCHAR, Notizen VARCHAR);
CREATE INDEX idx_fahrt_Fahrzeug_id ON FAHRT (Fahrzeug_id);

CREATE TABLE FAHRTPROTOKOLL(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Fahrt_id INTEGER, Zaehler INTEGER, Status INTEGER, Fahrzeug_id INTEGER, Kennzeichen VARCHAR,
    PersNr_id VARCHAR, PersName VARCHAR, Art INTEGER, Kostenstelle VARCHAR, DatumVon TIMESTAMP, DatumBis
    TIMESTAMP, KmStandAbfahrt INTEGER, KmStandAnkunft INTEGER, FahrstrStartPlz VARCHAR, FahrstrStartOrt
    VARCHAR, FahrstrStartStrasse VARCHAR, FahrstrZielPlz VARCHAR, FahrstrZielOrt VARCHAR, FahrstrZielStrasse
    VARCHAR, Zwischenziel VARCHAR, GrundDerFahrt VARCHAR, Notizen VARCHAR);

CREATE TABLE FAHRTVORLAGE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Vorlagetext VARCHAR, Fahrzeug_id INTEGER, PersNr_id VARCHAR, Art INTEGER, Kostenstelle VARCHAR,
    FahrstrStartPlz VARCHAR, FahrstrStartOrt VARCHAR, FahrstrStartStrasse VARCHAR, FahrstrZielPlz VARCHAR,
    FahrstrZielOrt VARCHAR, FahrstrZielStrasse VARCHAR, Zwischenziel VARCHAR, GrundDerFahrt VARCHAR);

CREATE TABLE FAHRZEUG(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    FahrgstNr_id VARCHAR, Kennzeichen VARCHAR, Art INTEGER, Status INTEGER, AnfangKmStand INTEGER, Typ
    VARCHAR, Leistung INTEGER, Kraftstoff VARCHAR, Brief VARCHAR, Hubraum INTEGER, Reifendruck DOUBLE, Tuev
    DATE, Notizen VARCHAR);

CREATE TABLE FIRMA(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Name VARCHAR, Zusatz
    VARCHAR, Geschaeftsfuehrer VARCHAR, Strasse VARCHAR, Plz VARCHAR, Ort VARCHAR, Telefon VARCHAR, Telefax
    VARCHAR, Email VARCHAR, Internet VARCHAR, Registergericht VARCHAR, Registernummer VARCHAR, BankKonto
    VARCHAR, BankBlz VARCHAR, BankIBAN VARCHAR, BankBIC VARCHAR, BankName VARCHAR, UStPflicht BOOLEAN,
    UStIDNummer VARCHAR, FALand VARCHAR, WJBegin DATE, Waehrung VARCHAR);

CREATE TABLE FORMULAR_NT(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Name VARCHAR, Gruppe INTEGER, Land INTEGER, Beschreibung VARCHAR, Aktiviert BOOLEAN, System
    BOOLEAN, Ausrichtung INTEGER);

CREATE TABLE FORMULARSOURCE_NT(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Formular_id INTEGER, Source BLOB);

CREATE TABLE IMPORT(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, App_id INTEGER, Name
    VARCHAR, Import VARCHAR);

CREATE TABLE KONTO(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    System BOOLEAN, Typ INTEGER, Bezeichnung VARCHAR, Nummer INTEGER, Steuersatz VARCHAR, Bemerkung
    VARCHAR);

CREATE TABLE KOSTENSTELLE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Name VARCHAR, Beschreibung VARCHAR, Bemerkung VARCHAR);

CREATE TABLE LAND(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    Land_id INTEGER, Name VARCHAR);

CREATE TABLE MEDIA(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    Name VARCHAR, Art INTEGER, Farbtiefe INTEGER, Hoehe INTEGER, Breite INTEGER, Notizen VARCHAR, Grafik
    BLOB, Vorschau BLOB);

CREATE TABLE PAUSCHALE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    System BOOLEAN, ILand_id INTEGER, ALand_id INTEGER, Art INTEGER, Typ INTEGER, Name VARCHAR, Beschreibung
    VARCHAR, Satz VARCHAR, Einheit VARCHAR);

CREATE TABLE PREF(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Kind VARCHAR, User_ID
    INTEGER, Name VARCHAR, Type VARCHAR, Value VARCHAR);

CREATE TABLE REISE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    Reise_id INTEGER, Gruppe VARCHAR, GruppeNr INTEGER, ReiseNr VARCHAR, Status INTEGER, Fahrzeug_id
    INTEGER, Fahrzeugart INTEGER, Fahrzeugstatus INTEGER, AuswahlFahrzeug INTEGER, Kennzeichen VARCHAR,
    PersNr_id VARCHAR, PersName VARCHAR, PersStatus INTEGER, Mitfahrer VARCHAR, Art INTEGER, Kostenstelle
    VARCHAR, DatumVon TIMESTAMP, DatumBis TIMESTAMP, KmStandAbfahrt INTEGER, KmStandAnkunft INTEGER,
    KmGefahren INTEGER, KmPrivat INTEGER, StartPlz VARCHAR, StartOrt VARCHAR, StartStrasse VARCHAR, ZielPlz
    VARCHAR, ZielOrt VARCHAR, ZielStrasse VARCHAR, Zwischenziel VARCHAR, GrundDerReise VARCHAR, Notizen
    VARCHAR, UEAbrechnung INTEGER, SBAbrechnung BOOLEAN);
CREATE INDEX idx_reise_Reise_id ON REISE (Reise_id);

CREATE TABLE REISEFAHRT(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Reise_id INTEGER, Fahrt_id INTEGER, Fahrzeug_id INTEGER);

CREATE TABLE REISEVORLAGE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Vorlagetext VARCHAR, Kostenstelle VARCHAR, PersNr_id VARCHAR, Art INTEGER, ReiseStartPlz
    VARCHAR, ReiseStartOrt VARCHAR, ReiseStartStrasse VARCHAR, ReiseZielPlz VARCHAR, ReiseZielOrt VARCHAR,
    ReiseZielStrasse VARCHAR, GrundDerReise VARCHAR, Zwischenziel VARCHAR);

CREATE TABLE STEUERSATZ(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Name VARCHAR, Beschreibung VARCHAR, Typ INTEGER, Prozent INTEGER, Berechnung BOOLEAN,
    NASteuerProzent INTEGER, NANettoProzent INTEGER);

CREATE TABLE TAGESPAUSCHALE(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id
    INTEGER, Reise_id INTEGER, Datum TIMESTAMP, Verpflegung VARCHAR, VPauschale INTEGER, UEPauschale
    INTEGER, VLand VARCHAR, UELand VARCHAR);
CREATE INDEX idx_tagespauschale_Reise_id ON TAGESPAUSCHALE (Reise_id);

CREATE TABLE WAEHRUNG(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, Firma_id INTEGER,
    ISOCode VARCHAR, Name VARCHAR, Zeichen VARCHAR, Faktor INTEGER, Kurs DOUBLE);
)";
