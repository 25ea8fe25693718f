#include "business/users/access.h"

#include "business/users/currentuser.h"
#include "core/session.h"

const std::vector<AccessArea> &accessAreas()
{
    using enum Right;
    constexpr Rights none, open{Zugriff}, change{Zugriff, Aendern}, report{Zugriff, Drucken};
    constexpr Rights records{Zugriff, Neu, Aendern, Loeschen}, all{Zugriff, Drucken, Neu, Aendern, Loeschen};
    constexpr auto eingabe = u"Bereich 'Eingabe'", stammdaten = u"Bereich 'Stammdaten'",
                   auswerten = u"Bereich 'Auswerten'", vorgaben = u"Bereich 'Vorgaben'",
                   austausch = u"Bereich 'Import/Export'", datenbank = u"Bereich 'Datenbank'";

    static const std::vector<AccessArea> areas{
        {Access::Fahrten, u"Fahrten", eingabe, all, none},
        {Access::FahrtUngedruckt, u"Fahrt als ungedruckt markieren", eingabe, open, none},
        {Access::Reisen, u"Reisen", eingabe, all, none},
        {Access::ReiseNichtExportiert, u"Reise als nicht exportiert markieren", eingabe, open, none},
        {Access::Belege, u"Belege", eingabe, all, none},
        {Access::Mailversand, u"E-Mail-Versand", eingabe, open, none},

        {Access::Fahrer, u"Fahrer", stammdaten, all, none},
        {Access::Fahrzeuge, u"Fahrzeuge", stammdaten, all, none},
        {Access::Pauschalen, u"Pauschalen", stammdaten, records, none},
        {Access::Konten, u"Konten", stammdaten, all, none},

        {Access::KfzKosten, u"KfzKosten", auswerten, report, none},
        {Access::FahrtKostenstellen, u"Fahrt-Kostenstellen", auswerten, report, none},
        {Access::ReiseKostenstellen, u"Reise-Kostenstellen", auswerten, report, none},
        {Access::BelegKostenstellen, u"Beleg-Kostenstellen", auswerten, report, none},
        {Access::BelegZahlungsarten, u"Beleg-Zahlungsarten", auswerten, report, none},

        {Access::Vorgaben, u"FB/RK-Vorgaben", vorgaben, change, none},
        {Access::Fahrtvorlagen, u"Fahrtvorlagen", vorgaben, records, none},
        {Access::Reisevorlagen, u"Reisevorlagen", vorgaben, records, none},
        {Access::Laender, u"Länder", vorgaben, records, none},
        {Access::Textbausteine, u"Textbausteine", vorgaben, records, none},
        {Access::Kostenstellen, u"Kostenstellen", vorgaben, records, none},
        {Access::Steuersaetze, u"Steuersätze", vorgaben, records, none},
        {Access::Waehrungen, u"Währungen", vorgaben, records, none},
        {Access::Formulare, u"Formulare", vorgaben, records, none},
        {Access::Bilder, u"Bilder", vorgaben, records, none},
        {Access::Anhaenge, u"Vordefinierte Anhänge", vorgaben, records, none},
        {Access::MailAccounts, u"E-Mail-Accounts (übergreifend gültig)", vorgaben, none, records},

        {Access::ImportText, u"Import Textdateien", austausch, open, none},
        {Access::ImportVorlagen, u"Import Vorlagen", austausch, open, none},
        {Access::ExportText, u"Export Textdateien", austausch, open, none},

        {Access::FirmaOeffnen, u"Firma öffnen", datenbank, none, none}, // for all but those without access
        {Access::Firmen, u"Firmen", datenbank, {Aendern, Loeschen}, {Neu}},
        {Access::EinstellungenLoeschen, u"Einstellungen löschen (übergreifend gültig)", datenbank, none,
         open},
        {Access::Reorganisieren, u"Datenbank reorganisieren (übergreifend gültig)", datenbank, none, open},
        {Access::Duplizieren, u"Datenbank duplizieren (übergreifend gültig)", datenbank, none, open},
    };
    return areas;
}

bool grantAccess(Access area, RowId firma, Right right, bool showMessage)
{
    if (area == Access::Frei)
        return true;
    if (!Session::current().isLoggedIn())
        return false;
    ErrorList errors;
    if (currentUser().GrantAccess(errors, area, firma, right))
        return true;
    if (showMessage) {
        fail(errors, u"Für die angeforderte Funktion sind Ihre Benutzerrechte nicht ausreichend!"_s);
        Session::current().showErrors(errors);
    }
    return false;
}
