// What differs between the countries. A word or a number stands in the row of its country, a longer list in a
// file of its own in this folder; records get the country handed in.
#pragma once

#include "core/edition.h"
#include "core/text.h"

// The numbers are stored with flat rates, forms and banks.
enum class Country { None, Germany, Austria, Switzerland };

struct CountryRules {
    const char16_t *name, *code, *english;
    const char16_t *currency = u"EUR";
    const char16_t *taxNumber = u"Umsatzsteuer-ID-Nr:"; // what the tax office gives to firms
    const char16_t *flag = u"";
    bool cantons = false;

    int bankCode = 0, account = 0; // digits in an IBAN, behind the check digits
    bool lettersInAccounts = false;

    const char16_t *employee = u"Arbeitnehmer/in"; // in the names of accounts
    const char16_t *angestellter = u"Angestellter", *angestellte = u"Angestellte",
                   *angestellteR = u"Angestellte(r)";

    const char16_t *plate = u"Kennzeichen:"; // of a vehicle
    const char16_t *plateField = u"Kfz - Kennzeichen:", *plateColumn = u"Kfz-Kennzeichen";
    const char16_t *vehicleKind = u"Kfz - Art:", *registration = u"Erstzulassung:",
                   *vehicleLetter = u"Kfz.-Brief-Nr.:";
    const char16_t *inspection = u"TÜV-Termin", *lastInspection = u"Letzte TÜV-Prüfung:";
    const char16_t *dueInspection = u"TÜV-Termin", *dueInspectionOf = u""; // what stands before the vehicle
    bool typeApproval = false;                                             // vehicles have such a number
    bool travellerRates = false;                      // travellers may have flat rates of their own
    const char16_t *meals = u"Erhaltene Mahlzeiten:"; // on trips
    const char16_t *dayAllowance = u"Verpflegungspauschale", *nightAllowance = u"Übernachtungspauschale";

    bool mealsByAbsence = false;      // meals on trips are worth more the longer a day was
    bool hoursFromBorder = false;     // abroad they count from when the border was crossed
    bool benefitsInKind = true;       // meals that were provided may be such
    bool privateNights = false;       // nights with friends have a flat rate of their own
    bool nightsWithoutReceipt = true; // in a hotel
    bool ownReceipts = false;         // for small expenses without a receipt
    bool receiptsAbroad = false;      // are of types of their own
    bool passengers = true;           // count on trips, and so does the way to work
};

const CountryRules &rulesOf(Country country);

Country countryOf(QStringView name); // or code, as "Schweiz" and "CH"
QStringList countryNames();          // of Germany and the following
QString currencyOf(Country country);

// Whose rules hold for a firm, by the edition and the firm's country.
struct Rules {
    Country land = Country::None;       // flat rates, sums and the names of account groups
    Country belegarten = Country::None; // the names of receipt types, and which there are
    bool fahrzeuggewichte = false;      // vehicles must have them
};

// The Swiss edition knows only Swiss rules. In the other one a Swiss firm has the German receipt types.
Rules rules(Edition edition, Country country);

Country homeOf(Edition edition); // where its new firms are
// Whether the edition settles the trips of the country's firms.
bool isHome(Edition edition, Country country);
// Whether the other edition does. Firms without a country have no home.
bool isForeign(Edition edition, Country country);

namespace mLookupAndFormat {

// By their numbers; 0 is for all countries.
constexpr int LookupLandCount = 4;
QString LookupLandName(int number);
int LookupLandKZ(QStringView name);
QString FormatLandForList(int number); // the code

} // namespace mLookupAndFormat
