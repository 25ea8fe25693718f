// Names of receipt types, which are accounts. A type that exists for employees and for entrepreneurs is
// stored under two names and shown under one.
#pragma once

#include "core/menulist.h"
#include "rules/rules.h"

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

// Where a receipt came from: 1 a journey, 2 a trip, also one that took over a journey's receipt, 0 neither.
int BelegGetArt(int source, RowId reise);

// What a receipt's `Beleg_Art` says of an own receipt and of a public-transport ticket; else empty.
namespace mLookupAndFormat {
QString PauschaleCHGetNameEigenbeleg(int art);
}
QString OEVGetName(int art);
bool istFahrkarte(const QString &belegart);
// Whether the account is that of such receipts: bookings find it under its name.
bool istPauschalkonto(const QString &belegart);

// The same for a receipt in a list: own receipts and tickets under the name of their kind.
QString BelegGetName(const QString &belegart, int gruppe, int art, Country country);
