#include "business/masterdata/pauschalen.h"

#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "rules/reisefahrzeuge.h"

Pauschalen::Pauschalen(const iQueryContext &context, ErrorList &errors) : m_countries(context, errors)
{
    const auto firm = iCurrentFirm(context).GetObject(errors);
    if (!firm)
        return;
    m_home = firm->faLand;
    m_country = rules(context).land;
    if (m_country == Country::None)
        return; // nothing is paid
    for (cPauschale &rate : cPauschale::GetList(context, errors)) {
        const RowId abroad = rate.pauschaleArt == cPauschale::Ausland ? rate.ausland_id : 0;
        m_rates[{rate.pauschaleArt, rate.pauschaleTyp, abroad}].push_back(std::move(rate));
    }
}

const cPauschale *Pauschalen::GetObject(int art, int typ, const QString &ausland) const
{
    // In Switzerland private nights are worth something in countries that the firm doesn't list.
    const std::vector<cLand> &countries = m_countries.all(ausland);
    const RowId abroad = art == cPauschale::Ausland && !countries.empty() ? countries.front().land_id : 0;
    const auto found = m_rates.find({art, typ, abroad});
    return found != m_rates.end() && found->second.size() == 1 ? &found->second.front() : nullptr;
}

cMenuList Pauschalen::GetFehlende(int art) const
{
    cMenuList types = cPauschale::GetMenuList(art, m_country);
    types.removeIf([&](const MenuRow &type) { return GetObject(art, type.tag.toInt()); });
    return types;
}

// At home also on the days of a trip abroad that are spent in the firm's country.
const cPauschale *Pauschalen::allowance(int typ, int reiseart, const QString &land) const
{
    if (reiseart == 1 || sameText(land, m_home))
        return GetObject(cPauschale::Inland, typ);
    return reiseart == 2 ? GetObject(cPauschale::Ausland, typ, land) : nullptr;
}

const cPauschale *Pauschalen::GetPauschaleVerpflegung(int abwesenheit, int reiseart,
                                                      const QString &land) const
{
    const bool isShort = abwesenheit == 5; // the day of arrival or departure
    const int typ = rulesOf(m_country).mealsByAbsence && !isShort ? abwesenheit : 2;
    return allowance(typ, reiseart, land);
}

// One for private nights that names no country is for all that have none of their own.
const cPauschale *Pauschalen::GetPauschaleUebernachtung(int reiseart, const QString &land, bool privat) const
{
    const int typ = rulesOf(m_country).privateNights && privat ? 3 : 1;
    const cPauschale *own = allowance(typ, reiseart, land);
    const bool isAbroad = reiseart == 2 && !sameText(land, m_home);
    return own || typ == 1 || !isAbroad ? own : GetObject(cPauschale::Ausland, typ);
}

// 0 where there is none. Type 1 is for up to 1000 kg, 2 for all that are heavier.
static int mileageType(Country country, const Kilometerwahl &fahrt)
{
    const std::span<const Reisefahrzeug> kinds = reisefahrzeuge(country);
    if (fahrt.fahrzeugart < 0 || fahrt.fahrzeugart >= int(kinds.size()))
        return 0;
    const Reisefahrzeug &kind = kinds[fahrt.fahrzeugart];
    if (fahrt.mitfahrer)
        return kind.mitfahrer;
    return kind.byWeight && fahrt.gewicht >= 1000 ? 2 : kind.kilometer;
}

const cPauschale *Pauschalen::GetPauschaleKilometer(const Kilometerwahl &fahrt) const
{
    const int typ = mileageType(m_country, fahrt);
    return typ == 0 ? nullptr : GetObject(cPauschale::Kilometer, typ);
}

const cPauschale *Pauschalen::GetPauschaleKuerzung(cPauschale::Mahlzeit mahlzeit) const
{
    return GetObject(cPauschale::Kuerzung, mahlzeit);
}

std::optional<double> Pauschalen::SachbezugGetBetrag(cPauschale::Mahlzeit mahlzeit, QDate day) const
{
    const cPauschale *benefit = GetObject(cPauschale::Sachbezug, mahlzeit);
    return benefit ? benefit->GetPSatzFromDate(day) : std::nullopt;
}
