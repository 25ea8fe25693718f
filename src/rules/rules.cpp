#include "rules/rules.h"

#include <span>

static constexpr CountryRules countryRules[mLookupAndFormat::LookupLandCount] = {
    {.name = u"Alle Länder", .code = u"-", .english = u""},
    {.name = u"Deutschland",
     .code = u"DE",
     .english = u"Germany",
     .flag = u"flag-germany",
     .bankCode = 8,
     .account = 10,
     .mealsByAbsence = true},
    {.name = u"Österreich",
     .code = u"AT",
     .english = u"Austria",
     .flag = u"flag-austria",
     .bankCode = 5,
     .account = 11,
     .employee = u"Dienstnehmer/in",
     .angestellter = u"Dienstnehmer",
     .angestellte = u"Dienstnehmerin",
     .angestellteR = u"Dienstnehmer(in)",
     .meals = u"Essen u. Verpflegung:",
     .dayAllowance = u"Tagesgeld",
     .nightAllowance = u"Nächtigungsgeld",
     .hoursFromBorder = true,
     .benefitsInKind = false,
     .nightsWithoutReceipt = false,
     .receiptsAbroad = true},
    {.name = u"Schweiz",
     .code = u"CH",
     .english = u"Swiss",
     .currency = u"CHF",
     .taxNumber = u"SteuerNr/UID:",
     .flag = u"flag-swiss",
     .cantons = true,
     .bankCode = 5,
     .account = 12,
     .lettersInAccounts = true,
     .plate = u"Schild:",
     .plateField = u"Schild:",
     .plateColumn = u"Schild",
     .vehicleKind = u"Art:",
     .registration = u"1. Inverkehrsetzung:",
     .vehicleLetter = u"Stammnummer:",
     .inspection = u"Vorführtermin",
     .lastInspection = u"Letzte Prüfung:",
     .dueInspection = u"pFP",
     .dueInspectionOf = u"Vorführungstermin Kantonale Prüfstelle für ",
     .typeApproval = true,
     .travellerRates = true,
     .meals = u"Essen u. Verpflegung:",
     .privateNights = true,
     .ownReceipts = true,
     .passengers = false},
};

const CountryRules &rulesOf(Country country)
{
    return countryRules[int(country)];
}

Country countryOf(QStringView name)
{
    for (int number = 1; number < mLookupAndFormat::LookupLandCount; ++number) {
        const CountryRules &country = countryRules[number];
        if (sameText(name, country.name) || sameText(name, country.code) || sameText(name, country.english))
            return Country(number);
    }
    return Country::None;
}

QStringList countryNames()
{
    QStringList names;
    for (const CountryRules &country : std::span(countryRules).subspan(1))
        names << QString::fromUtf16(country.name);
    return names;
}

QString currencyOf(Country country)
{
    return QString::fromUtf16(rulesOf(country).currency);
}

Rules rules(Edition edition, Country country)
{
    if (edition == Edition::Tollwick)
        return {Country::Switzerland, Country::Switzerland, country == Country::Switzerland};
    if (country == Country::Switzerland)
        return {Country::None, Country::Germany};
    return {country, country};
}

Country homeOf(Edition edition)
{
    return edition == Edition::Tollwick ? Country::Switzerland : Country::Germany;
}

bool isHome(Edition edition, Country country)
{
    return country != Country::None && rules(edition, country).land == country;
}

bool isForeign(Edition edition, Country country)
{
    return country != Country::None && !isHome(edition, country);
}

static bool isCountryNumber(int number)
{
    return number >= 0 && number < mLookupAndFormat::LookupLandCount;
}

QString mLookupAndFormat::LookupLandName(int number)
{
    return isCountryNumber(number) ? QString::fromUtf16(countryRules[number].name) : QString();
}

int mLookupAndFormat::LookupLandKZ(QStringView name)
{
    return int(countryOf(name));
}

QString mLookupAndFormat::FormatLandForList(int number)
{
    return isCountryNumber(number) ? QString::fromUtf16(countryRules[number].code) : u"?"_s;
}
