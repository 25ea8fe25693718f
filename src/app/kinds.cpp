// Every kind of content, in the order of the navigator. Who builds a page, an editor or a picker puts it into
// the row, and what the texts call a record:
//
//     createPage<wFahrerVerwaltung>, runEditor<wFahrerBearbeiten>, usePicker<wAssistFahrer, cFahrer>()
#include "app/kinds.h"

#include "business/mail/mail.h"
#include "core/edition.h"
#include "views/evaluations/auswertungen.h"
#include "views/exchange/exportdefinition.h"
#include "views/exchange/textexportedit.h"
#include "views/journeys/fahrtenbearbeiten.h"
#include "views/journeys/fahrtenverwaltung.h"
#include "views/mail/mail.h"
#include "views/mail/maileigenschaftenbearbeiten.h"
#include "views/mail/maileigenschaftenverwaltung.h"
#include "views/mail/mailversand.h"
#include "views/mail/vordefinierteanhaenge.h"
#include "views/mail/vordefinierteanhaengebearbeiten.h"
#include "views/masterdata/firmabearbeiten.h"
#include "views/masterdata/kostenstellebearbeiten.h"
#include "views/masterdata/kostenstellenverwaltung.h"
#include "views/masterdata/pauschalebearbeiten.h"
#include "views/masterdata/pauschalenverwaltung.h"
#include "views/masterdata/steuersatzbearbeiten.h"
#include "views/masterdata/steuersatzverwaltung.h"
#include "views/masterdata/waehrungbearbeiten.h"
#include "views/masterdata/waehrungenverwaltung.h"
#include "views/pickers/assistfahrer.h"
#include "views/pickers/assistfahrten.h"
#include "views/pickers/assistfahrtvorlage.h"
#include "views/pickers/assistfahrzeug.h"
#include "views/pickers/assistland.h"
#include "views/pickers/assistreisen.h"
#include "views/pickers/assistreisevorlage.h"
#include "views/receipts/belegeerfassen.h"
#include "views/settings/benutzerbearbeiten.h"
#include "views/trips/reisebearbeiten.h"
#include "views/trips/reiseverwaltung.h"
#include "views/vehicles/fahrerbearbeiten.h"
#include "views/vehicles/fahrerverwaltung.h"
#include "views/vehicles/fahrzeugbearbeiten.h"
#include "views/vehicles/fahrzeugverwaltung.h"
#include "views/vehicles/tuevdurchfuehren.h"

void registerKinds()
{
    using enum ContentArt;
    const bool swiss = edition() == Edition::Tollwick;
    const QString office = u"Office"_s, stammdaten = u"Stammdaten"_s, fahrtenbuch = u"Fahrtenbuch"_s,
                  reisekosten = u"Reisekosten"_s, kosten = u"Kosten"_s, vorgaben = u"Vorgaben"_s,
                  austausch = u"Import & Export"_s;
    constexpr bool home = true; // only for firms of the edition's country

    // clang-format off
    setKinds({
        {Content::HeuteZuErledigen, u"Heute zu erledigen"_s, {}, u"wTuevDurchfuehren"_s, Eingabe, Access::Fahrzeuge, office, u"view-calendar-tasks"_s, createPage<wTuevDurchfuehren>, {}, {}, false, cFahrzeug::GetTODOAnzahlTuev, wTuevDurchfuehren::CheckToDos},
        {Content::Mailversand, u"E-Mail-Versand"_s, {Noun::Die, u"E-Mail"_s, u"E-Mails"_s, Noun::Numerous}, u"wMailVersand"_s, Eingabe, Access::Mailversand, office, u"mail-folder-outbox"_s, createPage<wMailVersand>, runEditor<wMail>, {}, false, cMail::GetMailPostausgangAnzahl},
        {Content::NeuInVersion, u"Neu in dieser Version"_s, {}, u"wUpdateHistorie"_s, Eingabe, Access::Frei, office, u"view-pim-news"_s},

        {Content::Fahrer, u"Fahrer(in) / Reisende(r)"_s, {Noun::Der, u"Fahrer"_s, u"Fahrer"_s, Noun::Numerous, u"Fahrerdaten"_s}, u"wFahrerVerwaltung"_s, Stammdaten, Access::Fahrer, stammdaten, u"user"_s, createPage<wFahrerVerwaltung>, runEditor<wFahrerBearbeiten>, usePicker<wAssistFahrer, cFahrer>()},
        {Content::Fahrzeuge, u"Fahrzeuge"_s, {Noun::Das, u"Fahrzeug"_s, u"Fahrzeuge"_s, Noun::Numerous, u"Fahrzeugdaten"_s}, u"wFahrzeugVerwaltung"_s, Stammdaten, Access::Fahrzeuge, stammdaten, u"car"_s, createPage<wFahrzeugVerwaltung>, runEditor<wFahrzeugBearbeiten>, usePicker<wAssistFahrzeug, cFahrzeug>()},
        {Content::Pauschalen, u"Pauschalen"_s, {Noun::Die, u"Pauschale"_s, u"Pauschalen"_s, Noun::Numerous}, u"wPauschalenVerwaltung"_s, Stammdaten, Access::Pauschalen, stammdaten, u"view-financial-budget"_s, createPage<wPauschalenVerwaltung>, runEditor<wPauschaleBearbeiten>, {}, home},
        {Content::Konten, u"Konten"_s, {}, u"wKontenVerwaltung"_s, Stammdaten, Access::Konten, stammdaten, u"view-bank"_s},

        {Content::Fahrten, u"Fahrten"_s, {Noun::Die, u"Fahrt"_s, u"Fahrten"_s, Noun::Numerous}, u"wFahrtenVerwaltung"_s, Eingabe, Access::Fahrten, fahrtenbuch, u"compass"_s, createPage<wFahrtenVerwaltung>, editFahrt, usePicker<wAssistFahrten, cFahrt>()},
        {Content::KfzKosten, swiss ? u"Wagen Kosten"_s : u"Kfz Kosten"_s, {}, u"wKfzKosten"_s, Auswertung, Access::KfzKosten, fahrtenbuch, u"office-chart-bar"_s},
        {Content::FahrtKostenstellen, u"Fahrt-Kostenstellen"_s, {}, u"wFahrtKostenstellen"_s, Auswertung, Access::FahrtKostenstellen, fahrtenbuch, u"office-chart-bar"_s, fahrtKostenstellen},

        {Content::Reisen, u"Reisen"_s, {Noun::Die, u"Reise"_s, u"Reisen"_s, Noun::Numerous}, u"wReiseVerwaltung"_s, Eingabe, Access::Reisen, reisekosten, u"page-trip"_s, createPage<wReiseVerwaltung>, runEditor<wReiseBearbeiten>, usePicker<wAssistReisen, cReise>(), home},
        {Content::ReiseKostenstellen, u"Reise-Kostenstellen"_s, {}, u"wReiseKostenstellen"_s, Auswertung, Access::ReiseKostenstellen, reisekosten, u"office-chart-bar"_s, reiseKostenstellen, {}, {}, home},

        {Content::Belege, u"Belege"_s, {Noun::Der, u"Beleg"_s, u"Belege"_s, Noun::Numerous}, u"wBelegeErfassen"_s, Eingabe, Access::Belege, kosten, u"page-receipt"_s, createPage<wBelegeErfassen>},
        {Content::BelegKostenstellen, u"Beleg-Kostenstellen"_s, {}, u"wBelegKostenstellen"_s, Auswertung, Access::BelegKostenstellen, kosten, u"office-chart-bar"_s, belegKostenstellen},
        {Content::BelegZahlungsarten, u"Beleg-Zahlungsarten"_s, {}, u"wBelegZahlungsart"_s, Auswertung, Access::BelegZahlungsarten, kosten, u"office-chart-bar"_s, belegZahlungsarten},

        {Content::Vorgaben, u"FB/RK-Vorgaben"_s, {}, u"wRKVorgaben"_s, Vorgabe, Access::Vorgaben, vorgaben, u"settings-configure"_s},
        {Content::Fahrtvorlagen, u"Fahrtvorlagen"_s, {}, u"wFaVorlagenVerwaltung"_s, Vorgabe, Access::Fahrtvorlagen, vorgaben, u"document-new-from-template"_s, {}, {}, usePicker<wAssistFahrtvorlage, cFahrtVorlage>()},
        {Content::Reisevorlagen, u"Reisevorlagen"_s, {}, u"wReVorlagenVerwaltung"_s, Vorgabe, Access::Reisevorlagen, vorgaben, u"document-new-from-template"_s, {}, {}, usePicker<wAssistReisevorlage, cReiseVorlage>(), home},
        {Content::Laender, u"Länder"_s, {}, u"wLandVerwaltung"_s, Stammdaten, Access::Laender, vorgaben, u"globe"_s, {}, {}, usePicker<wAssistLand, cLand>(), home},
        {Content::Textbausteine, u"Textbausteine"_s, {}, u"wTextbausteinVerwaltung"_s, Vorgabe, Access::Textbausteine, vorgaben, u"insert-text"_s},
        {Content::Kostenstellen, u"Kostenstellen"_s, {Noun::Die, u"Kostenstelle"_s, u"Kostenstellen"_s}, u"wKostenstellenVerwaltung"_s, Vorgabe, Access::Kostenstellen, vorgaben, u"tag"_s, createPage<wKostenstellenVerwaltung>, runEditor<wKostenstelleBearbeiten>},
        {Content::Steuersaetze, u"Steuersätze"_s, {Noun::Der, u"Steuersatz"_s, u"Steuersätze"_s}, u"wSteuersatzVerwaltung"_s, Vorgabe, Access::Steuersaetze, vorgaben, u"format-number-percent"_s, createPage<wSteuersatzVerwaltung>, runEditor<wSteuersatzBearbeiten>},
        {Content::Waehrungen, u"Währungen"_s, {Noun::Die, u"Währung"_s, u"Währungen"_s}, u"wWaehrungenVerwaltung"_s, Vorgabe, Access::Waehrungen, vorgaben, u"view-currency-list"_s, createPage<wWaehrungenVerwaltung>, runEditor<wWaehrungBearbeiten>},
        {Content::Formulare, u"Druckformulare"_s, {}, u"wFormularverwaltung"_s, Vorgabe, Access::Formulare, vorgaben, u"document-properties"_s},
        {Content::Bilder, u"Bilder"_s, {}, u"wBildVerwaltung"_s, Vorgabe, Access::Bilder, vorgaben, u"folder-pictures"_s},
        {Content::Anhaenge, u"Vordefinierte Anhänge"_s, {Noun::Der, u"Anhang"_s, u"Anhänge"_s, Noun::Numerous, u"Automatische Anhänge"_s}, u"wVordefinierteAnhaenge"_s, Vorgabe, Access::Anhaenge, vorgaben, u"mail-attachment"_s, createPage<wVordefinierteAnhaenge>, runEditor<wVordefinierteAnhaengeBearbeiten>},
        {Content::MailAccounts, u"E-Mail-Accounts"_s, {Noun::Der, u"E-Mail-Account"_s, u"E-Mail-Accounts"_s}, u"wMailEigenschaftenVerwaltung"_s, Vorgabe, Access::MailAccounts, vorgaben, u"identity"_s, createPage<wMailEigenschaftenVerwaltung>, runEditor<wMailEigenschaftenBearbeiten>},

        {Content::ImportText, u"Import Textdateien"_s, {}, u"cTextImportEdit"_s, Stammdaten, Access::ImportText, austausch, u"document-import"_s},
        {Content::ImportVorlagen, u"Import Vorlagen"_s, {}, u"cVorlageImportEdit"_s, Stammdaten, Access::ImportVorlagen, austausch, u"document-import"_s},
        {Content::ExportText, u"Export Textdateien"_s, {Noun::Die, u"Exportdefinition"_s, u"Exportdefinitionen"_s}, u"cTextExportEdit"_s, Stammdaten, Access::ExportText, austausch, u"document-export"_s, createPage<cTextExportEdit>, runEditor<wExportDefinition>},
        {Content::ExportBuchhaltung, swiss ? u"Export Tollwick Kontor"_s : u"Export Zephon Office"_s, {}, u"cZOExportEdit"_s, Stammdaten, Access::ExportText, austausch, u"document-export"_s},

        // Not in the navigator.
        {Content::Benutzer, u"Benutzer"_s, {Noun::Der, u"Benutzer"_s, u"Benutzer"_s}, {}, None, Access::Frei, {}, {}, {}, runEditor<wBenutzerBearbeiten>},
        {Content::Firmen, u"Firmen"_s, {Noun::Die, u"Firma"_s, u"Firmen"_s}, {}, None, Access::Firmen, {}, {}, {}, editFirma},
        {Content::Importieren, u"Importieren"_s},
        {Content::Import, u"Import"_s},
        {Content::Exportieren, u"Exportieren"_s},
        {Content::ImportTextInhalt, {}, {}, u"cTextImportEditContent"_s, Stammdaten, Access::ImportText, {}, {}},
    });
    // clang-format on
}
