#include "rules/rules.h"

#include "rules/countries.h"

Country countryOf(QStringView name)
{
    return Country(mLookupAndFormat::LookupLandKZ(name));
}

QString currencyOf(Country country)
{
    return country == Country::Switzerland ? u"CHF"_s : u"EUR"_s;
}

Rules rules(Edition edition, Country country)
{
    if (edition == Edition::Tollwick)
        return {Country::Switzerland, Country::Switzerland, country == Country::Switzerland};
    if (country == Country::Switzerland)
        return {Country::None, Country::Germany};
    return {country, country};
}
