#include "business/mail/smtpstatus.h"

QString GetSMTPStatusText(int code)
{
    static constexpr struct {
        int code;
        const char16_t *text;
    } texts[] = {
        {22, u"Bitte prüfen Sie die SSL Einstellungen."},
        {100, u"OpenDriverError: Die Socket Treiber konnten nicht initialisiert werden."},
        {102, u"LostConnection: Die Verbindung zum Server wurde unterbrochen."},
        {103, u"NameResolutionError: Die Server Einstellungen sind ungültig."},
        {105, u"AddressInUseError: Die Server Adresse wird bereits verwendet."},
        {106, u"InvalidStateError: This is an invalid state error."},
        {107, u"InvalidPortError: Der angegebene Server Port ist ungültig."},
        {108, u"OutOfMemoryError: Die Anwendung verwendet zu viel Speicher."},
        {109, u"UnreachableError: Der Server ist nicht erreichbar."},
        {211, u"System Status, oder Antwort System Hilfe"},
        {214, u"Hilfe - Informationen zum Ausführen eines Kommandos."},
        {220, u"Server bereit"},
        {221, u"Server beendet Verbindung."},
        {250, u"Angeforderte Mail Aktion ok, abgeschlossen"},
        {251, u"Keine lokale Mailbox; Weiterleitung an 'forward-path'."},
        {252, u"Überprüfung der Empfängeradresse nicht möglich; Die Nachricht wird dennoch versendet."},
        {354, u"Starte Empfang der Mail; Beenden mit 'CRLF'. 'CRLF'."},
        {421, u"Dienst nicht bereit, schließe Übertragungskanal"},
        {432, u"A password transition is needed."},
        {450, u"Aktion nicht ausgeführt - Mailbox nicht verfügbar."},
        {451, u"Aktion abgebrochen - Fehler in der Verarbeitung"},
        {452, u"Aktion abgebrochen -  Nicht genügend Systemspeicher"},
        {500, u"Syntax-Fehler, Kommando unbekannt"},
        {501, u"Syntax-Fehler - Parameter oder Argument falsch."},
        {502, u"Kommando unbekannt / nicht implementiert."},
        {503, u"Falsche Reihenfolge der Kommandos."},
        {504, u" Parameter unbekannt / nicht implementiert"},
        {550,
         u"Angeforderte Aktion nicht ausgeführt: Mailbox unerreichbar (z.B.: Mailbox nicht gefunden, kein "
         u"Zugang)"},
        {551, u"Mailbox nicht lokal; 'forward-path' versuchen."},
        {552, u"Aktion abgebrochen - Überschreitung der zugewiesenen Speichergröße"},
        {553, u"Aktion nicht ausgeführt: Mailbox-Name nicht erlaubt (Syntax inkorrekt)"},
        {554, u"Transaktion fehlgeschlagen (beim Verbindungsaufbau: Kein SMTP-Service verfügbar)."},
    };
    for (const auto &known : texts) {
        if (known.code == code)
            return u"%1: "_s.arg(code) + QString::fromUtf16(known.text);
    }
    return QString::number(code);
}
