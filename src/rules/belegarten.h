// Names of receipt types, which are accounts. A type that exists for employees and for entrepreneurs is
// stored under two names and shown under one.
#pragma once

#include "core/menulist.h"
#include "rules/rules.h"

#include <optional>

// Who or what an account is for.
struct Kontogruppe {
    enum Gruppe { Keine, Arbeitnehmer, Unternehmer, Kfz, Firma, Privat, Allgemein };

    static QString GruppeGetString(int gruppe, Country country);
    static cMenuList GruppeBelegartGetMenulist(Country country, bool ofJourneys);
    static cMenuList GruppeZahlungsartGetMenulist(Country country);
};

// What is shown for the stored name of an account of the group; empty in a country without rules.
QString BelegartGetName(const QString &name, int gruppe, Country country);
// The stored name for a shown one. A name that has no pair stays as it is in Switzerland and is empty
// elsewhere.
QString BelegtextGetName(const QString &shown, bool employee, Country country);

// What a receipt says besides, by the shown name of its type.
enum class Belegangabe {
    Keine,
    BahnCard,
    Tankmenge, // with its unit
    Hotel,     // the arrival and the nights
    HotelVerpflegung,
    OEVArt,
    EigenbelegArt,
    BewPersonen,
};
Belegangabe GetBelegangabe(QStringView shown, Country country);

// Public-transport tickets and own receipts have kinds, each with a flat rate of its own. A receipt's
// `Beleg_Art` says which one it is.
struct Pauschalbeleg {
    int art, typ; // of the flat rate
    QString name() const;
};
std::optional<Pauschalbeleg> GetPauschalbeleg(QStringView shown, int art, Country country);

namespace mLookupAndFormat {
QString PauschaleCHGetNameEigenbeleg(int art); // in lists and prints, where it is longer
}
QString OEVGetName(int art);
// Whether the account is that of such receipts: bookings find it under its name.
bool istPauschalkonto(const QString &belegart);

// Where a receipt came from: 1 a journey, 2 a trip, also one that took over a journey's receipt, 0 neither.
int BelegGetArt(int source, RowId reise);
