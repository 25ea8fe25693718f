#include "rules/bundesland.h"

#include "core/text.h"

static constexpr cBundesland federalStates[] = {
    {u"Baden-Württemberg", 8, u"BW", u"## ### #####", 10},
    {u"Bayern", 9, u"BY", u"### ### #####", 11},
    {u"Berlin", 11, u"BE", u"## ### #####", 10},
    {u"Brandenburg", 12, u"BB", u"### ### #####", 11},
    {u"Hansestadt Bremen", 4, u"HB", u"## ### #####", 10},
    {u"Hansestadt Hamburg", 2, u"HH", u"## ### #####", 10},
    {u"Hessen", 6, u"HE", u"## ### #####", 10},
    {u"Mecklenburg-Vorpommern", 13, u"MV", u"### ### #####", 11},
    {u"Niedersachsen", 3, u"ND", u"## ### #####", 10},
    {u"Nordrhein-Westfalen", 5, u"NW", u"### #### ####", 11},
    {u"Rheinland-Pfalz", 7, u"RP", u"## ### #####", 10},
    {u"Saarland", 10, u"SL", u"### ### #####", 11},
    {u"Sachsen", 14, u"SN", u"### ### #####", 11},
    {u"Sachsen-Anhalt", 15, u"ST", u"### ### #####", 11},
    {u"Schleswig-Holstein", 1, u"SH", u"## ### #####", 10},
    {u"Thüringen", 16, u"TH", u"### ### #####", 11},
};

std::span<const cBundesland> mLookupAndFormat::bundesland()
{
    return federalStates;
}

static QString textOfState(QStringView name, const char16_t *cBundesland::*text)
{
    for (const cBundesland &state : federalStates) {
        if (sameText(name, state.name))
            return QString::fromUtf16(state.*text);
    }
    return {};
}

QString mLookupAndFormat::LookupBundeslandStNrPrefix(QStringView name)
{
    return textOfState(name, &cBundesland::stNr_Prefix);
}

QString mLookupAndFormat::LookupBundeslandStNrPostfix(QStringView name)
{
    return textOfState(name, &cBundesland::stNr_Postfix);
}
