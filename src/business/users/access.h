// What users may do, by area: the numbers, their names, and the question whether the logged-in user may.
#pragma once

#include "core/types.h"

#include <initializer_list>
#include <vector>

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
    EinstellungenLoeschen = 21,
    Reorganisieren = 22,
    Duplizieren = 23, // the database
    Vorgaben = 24,
    FahrtUngedruckt = 25, // mark it as not printed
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

enum class Right { Zugriff = 1, Drucken, Neu, Aendern, Loeschen };

class Rights {
public:
    constexpr Rights() = default;
    constexpr Rights(std::initializer_list<Right> rights)
    {
        for (const Right right : rights)
            set(right, true);
    }
    constexpr bool has(Right right) const { return m_bits & bit(right); }
    constexpr void set(Right right, bool granted)
    {
        m_bits = granted ? m_bits | bit(right) : m_bits & ~bit(right);
    }
    constexpr bool isEmpty() const { return m_bits == 0; }
    bool operator==(const Rights &) const = default;

private:
    static constexpr unsigned bit(Right right) { return 1u << int(right); }
    unsigned m_bits = 0;
};

struct AccessArea {
    Access area;
    const char16_t *name;
    const char16_t *group;
    Rights ofFirm; // that a user has in one firm and not in another
    Rights global; // that concern all firms, or the database
};

const std::vector<AccessArea> &accessAreas(); // in the order in which they are shown

// Without anybody logged in the answer is no. With showMessage the user learns of a refusal.
bool grantAccess(Access area, RowId firma, Right right = Right::Zugriff, bool showMessage = false);
