#include "records/rules.h"

Country countryOf(QStringView name)
{
    const QStringView names[] = {u"", u"Deutschland", u"Österreich", u"Schweiz"};
    for (int i = 1; i < 4; ++i) {
        if (sameText(name, names[i]))
            return Country(i);
    }
    return Country::None;
}

Rules rules(Edition edition, Country country)
{
    if (edition == Edition::Tollwick)
        return {Country::Switzerland, Country::Switzerland};
    if (country == Country::Switzerland)
        return {Country::None, Country::Germany};
    return {country, country};
}
