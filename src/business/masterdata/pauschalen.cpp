#include "business/masterdata/pauschalen.h"

#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"

Pauschalen::Pauschalen(const iQueryContext &context, ErrorList &errors) : m_countries(context, errors)
{
    const auto firm = iCurrentFirm(context).GetObject(errors);
    if (!firm)
        return;
    m_home = firm->faLand;
    m_country = rules(context).land;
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
    if (m_country == Country::None)
        return nullptr;
    // German rates depend on the hours of absence; the day of arrival or departure, 5, is a short one.
    const int typ = m_country != Country::Germany || abwesenheit == 5 ? 2 : abwesenheit;
    return allowance(typ, reiseart, land);
}

const cPauschale *Pauschalen::GetPauschaleUebernachtung(int reiseart, const QString &land, bool privat) const
{
    if (m_country == Country::None)
        return nullptr;
    return allowance(m_country == Country::Switzerland && privat ? 3 : 1, reiseart, land);
}

// The type of the mileage rate for each kind of vehicle: none, car, motorcycle, moped, bicycle, company car,
// taxi. 0 where there is none.
static int mileageType(Country country, const Kilometerwahl &fahrt)
{
    constexpr int kinds = 7;
    constexpr int types[][2][kinds] = {
        {},
        {{0, 1, 2, 3, 4}, {0, 5, 6}},
        {{0, 1, 2, 3, 4}, {0, 6, 6}},
        {{0, 1, 1, 3, 4, 5, 6}, {}},
    };
    if (fahrt.fahrzeugart < 0 || fahrt.fahrzeugart >= kinds)
        return 0;
    const int type = types[int(country)][fahrt.mitfahrer][fahrt.fahrzeugart];
    if (country != Country::Switzerland || type != 1 || fahrt.gewicht < 1000)
        return type;
    return fahrt.gewicht < 2000 ? 2 : 0;
}

const cPauschale *Pauschalen::GetPauschaleKilometer(const Kilometerwahl &fahrt) const
{
    const int typ = mileageType(m_country, fahrt);
    return typ == 0 ? nullptr : GetObject(cPauschale::Kilometer, typ);
}

const cPauschale *Pauschalen::GetPauschaleKuerzung(cPauschale::Mahlzeit mahlzeit) const
{
    return m_country == Country::None ? nullptr : GetObject(cPauschale::Kuerzung, mahlzeit);
}

std::optional<double> Pauschalen::SachbezugGetBetrag(cPauschale::Mahlzeit mahlzeit, QDate day) const
{
    if (cPauschale::ArtGetString(cPauschale::Sachbezug, m_country).isEmpty())
        return {};
    const cPauschale *benefit = GetObject(cPauschale::Sachbezug, mahlzeit);
    return benefit ? benefit->GetPSatzFromDate(day) : std::nullopt;
}
