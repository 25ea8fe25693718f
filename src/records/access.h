// What the logged-in user may do, by area and firm.
#pragma once

#include "core/types.h"

// The numbers are stored with the users' rights.
enum class Access {
    Frei = 0, // needs no right
    FirmaOeffnen = 2,
    Firmen = 3,
    ImportVorlagen = 4,
    ImportText = 5,
    ExportText = 6,
    Fahrten = 7,
    Reisen = 8,
    ReiseNichtExportiert = 9, // mark it as not exported
    Fahrer = 10,
    Fahrzeuge = 11,
    Fahrtvorlagen = 12,
    Reisevorlagen = 13,
    Pauschalen = 14,
    Konten = 15,
    Kostenstellen = 16,
    Steuersaetze = 17,
    Waehrungen = 18,
    Formulare = 19,
    Bilder = 20,
    Reorganisieren = 22,
    Duplizieren = 23, // the database
    Vorgaben = 24,
    ReiseKostenstellen = 26,
    KfzKosten = 27,
    Textbausteine = 28,
    Mailversand = 29,
    MailAccounts = 30,
    Laender = 31,
    Belege = 32,
    BelegKostenstellen = 33,
    BelegZahlungsarten = 34,
    Anhaenge = 37,
    FahrtKostenstellen = 38,
};

enum class Right { Zugriff = 1, Drucken = 2, Neu = 3, Aendern = 4, Loeschen = 5 };

// Without anybody logged in the answer is no. With showMessage the user learns of a refusal.
bool grantAccess(Access area, RowId firma, Right right = Right::Zugriff, bool showMessage = false);
