#include "rules/countries.h"

#include "core/text.h"

namespace {

struct CountryNames {
    const char16_t *name;
    const char16_t *code;
    const char16_t *english;
};

constexpr CountryNames countries[mLookupAndFormat::LookupLandCount] = {
    {u"Alle Länder", u"-", u""},
    {u"Deutschland", u"DE", u"Germany"},
    {u"Österreich", u"AT", u"Austria"},
    {u"Schweiz", u"CH", u"Swiss"},
};

bool isCountry(int number)
{
    return number >= 0 && number < mLookupAndFormat::LookupLandCount;
}

} // namespace

QString mLookupAndFormat::LookupLandName(int number)
{
    return isCountry(number) ? QString::fromUtf16(countries[number].name) : QString();
}

int mLookupAndFormat::LookupLandKZ(QStringView name)
{
    for (int number = 1; number < LookupLandCount; ++number) {
        const CountryNames &country = countries[number];
        if (sameText(name, country.name) || sameText(name, country.code) || sameText(name, country.english))
            return number;
    }
    return 0;
}

QString mLookupAndFormat::FormatLandForList(int number)
{
    return isCountry(number) ? QString::fromUtf16(countries[number].code) : u"?"_s;
}
