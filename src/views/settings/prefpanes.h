// The panes of the window of settings. Most take effect at once, some in windows that are opened afterwards.
#pragma once

#include "content/paneeditor.h"
#include "ui/segments.h"
#include "views/settings/settingcontrols.h"

class cPrefPaneAllgemein : public EditorPaneBase {
public:
    cPrefPaneAllgemein();

    SettingBox CBBeep{u"Meldungen mit akustischem Signal"_s, u"MsgBeep"_s, true,
                      u"Bei Fragen, Warn- oder Fehlermeldungen\nertönt der System-Warnton"_s};
    SettingBox CBFilterLiveSearchEB{
        u"Live-Suche bei Filteränderungen (für Eingabebereiche)"_s, u"FilterLiveSearchEB"_s, true,
        u"Automatische Aktualisierung nach jeder Filteränderung bei Eingabelisten"_s};
    SettingBox CBFilterLiveSearchAB{
        u"Live-Suche bei Filteränderungen (für Auswertungen)"_s, u"FilterLiveSearchAB"_s, true,
        u"Automatische Aktualisierung nach jeder Filteränderung bei Auswertungen"_s};
    SettingBox CBFilterWinSnap{u"Filterpalette an Fenster andocken"_s, u"FilterPaletteWinSnapEA"_s, true,
                               u"Die Filterpalette wird bei entsprechender Positionierung mit der Maus links "
                               "oben am Firmenfenster angedockt"_s};
    SettingBox CBAutoCollapse{u"Nicht aktive Bereiche im Navigator automatisch zuklappen"_s,
                              u"PLIST_SingleExpandNode"_s, true,
                              u"Beim Wechsel zu einer Ansicht in einem anderen Bereich wird der vorherige "
                              "Bereich automatisch zugeklappt"_s};
    bPushButton PBResetWarnings{u"Warnungen zurücksetzen"_s};
};

class cPrefPaneEingabedialoge : public EditorPaneBase {
public:
    cPrefPaneEingabedialoge();

    SettingBox CBReturnIsTab{u"Feldweiterschaltung per Return-Taste"_s, u"ReturnIsTab"_s, true,
                             nextFieldBy(u"RETURN-Taste"_s)};
    SettingBox CBEnterIsTab{u"Feldweiterschaltung per Enter-Taste"_s, u"EnterIsTab"_s, false,
                            nextFieldBy(u"ENTER-Taste"_s)};
    SettingBox CBNumPlusIsTab{u"Feldweiterschaltung per Plus-Taste (Ziffernblock)"_s, u"NumPlusIsTab"_s,
                              false, nextFieldBy(u"Plus-Taste (auf dem Ziffernblock)"_s)};
    SettingBox CBKfmBetragserfassung{u"Kaufmännische Betragserfassung (501 = 5,01)"_s,
                                     u"KfmBetragserfassung"_s, false,
                                     u"Die Eingabe von Beträgen erfolgt ohne Dezimaltrennzeichen wie Komma "
                                     "oder Punkt, damit ist eine schnellere Eingabe möglich."_s};
    SettingBox CBTastaturBedienung{u"Alle Steuerelemente per Tastatur bedienen"_s, u"TastaturBedienung"_s,
                                   false};
    SettingBox CBAssistentFahrtVorlagen{u"Fahrtvorlagen-Assistent automatisch öffnen"_s,
                                        u"AutoAssistentFahrtvorlagen"_s, false};
    SettingBox CBAssistentReisevorlagen{u"Reisevorlagen-Assistent automatisch öffnen"_s,
                                        u"AutoAssistentReisevorlagen"_s, false};
    SettingBox CBAssistentBlz{u"Blz-Assistent automatisch öffnen"_s, u"AutoAssistentBlz"_s, false};
    SettingBox CBAutoTab{
        u"Wertübernahme mit automatischer Feldweiterschaltung"_s, u"AutoTab"_s, true,
        u"Bei der Übernahme eines Wertes aus dem Assistenten (per RETURN, ENTER oder "
        "Doppelklick) wird der Cursor automatisch in das nachfolgende Eingabefeld gesetzt"_s};

private:
    static QString nextFieldBy(const QString &key);
};

class cPrefPaneListendarstellung : public EditorPaneBase {
public:
    cPrefPaneListendarstellung();

    SettingBox CBLinienHorizontal{u"Horizontal"_s, u"DataGrid1.GridlinesHorizontal"_s, false};
    SettingBox CBLinienVertical{u"Vertikal"_s, u"DataGrid1.GridlinesVertical"_s, true};
    SettingChoice PMKoNrStellen;
};

class cPrefPaneDruckenPDF : public EditorPaneBase {
public:
    cPrefPaneDruckenPDF();

    bSegmentedControl SC1;
    bPagePanel PP1;
    SettingBox CBDirectPrinterSetup{
        u"Papierformate vor jedem Ausdruck einstellen"_s, u"DirectPrinterSetup"_s, false,
        u"Mit dieser Option erscheint vor jedem Ausdruck der Dialog 'Papierformat' (Mac) bzw. 'Seite "
        "einrichten' (Windows), die gespeicherten Papierformate werden nicht verwendet. Dies kann bei "
        "Druckproblemen hilfreich sein."_s};
    SettingBox CBFaxFehler{u"Fax-Formatanpassung aktivieren"_s, u"FixFAXFehler"_s, false,
                           u"Bei Problemen mit der Faxausgabe aktivieren"_s};
    SettingChoice PMResolution;
    SettingBox CBPDFAnzeige{u"PDF-Dokument nach Erzeugen automatisch öffnen"_s, u"PDFSofortAnzeige"_s, true};
    SettingBox CBVorschauSchliessen{u"Vorschau nach PDF-Erzeugung schließen"_s, u"PDFVorschauSchliessen"_s,
                                    true};
    SettingBox CBKomprimierung{u"Hohe Bildqualität (größere Dateien)"_s, u"PDFIMGQualitaetHoch"_s, true};
    SettingChoice PMPDFResolution;
    SettingFolder EFPDFOrdner;
};

// The backups of a local database. The settings count for all who work with it.
class cPrefPaneBackupLocal : public EditorPaneBase {
public:
    cPrefPaneBackupLocal();

    bLabel LABInfo;
    SettingBox CBSicherungVorschlagen{
        u"Datensicherung beim Beenden des Programms vorschlagen"_s, u"BackupAuto"_s, true, {}, pListGlobal};
    SettingBox CBSilentQuitBackupAuto{
        u"Sicherheitsabfrage beim Beenden unterdrücken"_s, u"SilentQuitBackupAuto"_s, false, {}, pListGlobal};
    SettingChoice PMIntervall;
    SettingChoice PMSicherungenErhalten;
    SettingFolder EFSicherungsOrdner;
    bLabel LABHinweise;

private:
    void setDisplay();
};

// A server makes the backups itself.
class cPrefPaneBackupClient : public EditorPaneBase {
public:
    cPrefPaneBackupClient();

    bLabel STHinweis;
    SettingBox CBSilentQuit{
        u"Sicherheitsabfrage beim Beenden unterdrücken"_s, u"SilentQuitBackupAuto"_s, false, {}, pListGlobal};
};

class cPrefPaneErweitert : public EditorPaneBase {
public:
    cPrefPaneErweitert();

    bLabel STHinweis;
    SettingBox CBViewToolbar{u"Farbige Toolbar-Icons"_s, u"ViewToolbarIcons"_s, false};
    SettingBox CBViewNavigator{u"Farbige Navigator-Bereiche"_s, u"ViewNavigatorColor"_s, false};
    SettingBox CBViewContentFilter{u"Zeitraumfilter im Dokumentfenster anzeigen"_s, u"ViewContentFilter"_s,
                                   true};
};

class cPrefPaneDebug : public EditorPaneBase {
public:
    cPrefPaneDebug();

    SettingBox CBEMail{u"Erweiterte Mailserver-Authentifizierung aktivieren"_s, u"E-Mail_Beta"_s, false};
    SettingBox CBAutoReconnect{u"Server-Verbindung nach Abbruch automatisch wiederherstellen"_s,
                               u"AutoReconnect"_s, true,
                               u"Nach dem Verlust der Verbindung zum Server (z.B. durch Timeout) wird "
                               "automatisch versucht, diese wieder herzustellen."_s};

    // It concerns this computer only, and stands in its file.
    class DatabaseCheck : public bCheckBox, public Setting {
    public:
        DatabaseCheck();
        void load() override;
        void save() override;
        void setToDefault() override { setChecked(true); }
    } CBDatabaseCheck;

    SettingBox CBNeueVersion{u"Im Internet nach neuer Version suchen"_s, u"CheckVersion"_s, true,
                             u"Bei Benutzeranmeldung automatisch nach neuer Version suchen (nur bei "
                             "bestehender Internetverbindung)."_s};
};
