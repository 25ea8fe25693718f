#include "business/masterdata/pauschale.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/land.h"
#include "core/numbers.h"

// The country that the firm's flat rates are stored for, whatever rules the edition has for it.
static Country homeOf(const iQueryContext &context)
{
    return countryOf(iCurrentFirm(context).GetLand());
}

std::vector<cPauschale> cPauschale::GetList(const iQueryContext &context, ErrorList &errors,
                                            const Pauschalensuche &search)
{
    Selection selection{
        .where = u"ILand_id = ?"_s, .values = {int(homeOf(context))}, .order = u"Art ALand_id Typ"_s};
    if (search.art > 0)
        selection.narrow(u"Art = ?"_s, {search.art});
    if (search.art == Ausland && search.ausland != 0)
        selection.narrow(u"ALand_id = ?"_s, {search.ausland});
    selection.search({u"Name"_s}, search.name);
    selection.search({u"Beschreibung"_s}, search.beschreibung);
    selection.search({u"Name"_s, u"Beschreibung"_s, u"Einheit"_s}, search.text);
    return list<cPauschale>(context, errors, selection);
}

cPauschale::Found cPauschale::GetObject(const iQueryContext &context, ErrorList &errors, int art, int typ,
                                        std::optional<RowId> ausland)
{
    // "+" keeps SQLite from an index that finds hundreds of countries before the one that finds a few rates.
    Selection selection{
        .where = u"ILand_id = ? AND +Typ = ?"_s, .values = {int(homeOf(context)), typ}, .most = 2};
    if (ausland)
        selection.narrow(u"ALand_id = ? AND +Art = ?"_s, {*ausland, art});
    else
        selection.narrow(u"Art = ?"_s, {art});
    std::vector<cPauschale> found = list<cPauschale>(context, errors, selection);
    return found.size() == 1 ? Found(std::move(found.front())) : Found();
}

// At home also on the days of a trip abroad that are spent in the firm's country.
static cPauschale::Found allowance(const iQueryContext &context, ErrorList &errors, int typ, int reiseart,
                                   const QString &land)
{
    if (reiseart == 1 || sameText(land, iCurrentFirm(context).GetLand()))
        return cPauschale::GetObject(context, errors, cPauschale::Inland, typ);
    if (reiseart != 2)
        return {};
    return cPauschale::GetObject(context, errors, cPauschale::Ausland, typ,
                                 cLand::GetLandID(context, errors, land));
}

cPauschale::Found cPauschale::GetPauschaleVerpflegung(const iQueryContext &context, ErrorList &errors,
                                                      int abwesenheit, int reiseart, const QString &land)
{
    const Country country = rules(context).land;
    if (country == Country::None)
        return {};
    // German rates depend on the hours of absence; the day of arrival or departure, 5, is a short one.
    const int typ = country != Country::Germany || abwesenheit == 5 ? 2 : abwesenheit;
    return allowance(context, errors, typ, reiseart, land);
}

cPauschale::Found cPauschale::GetPauschaleUebernachtung(const iQueryContext &context, ErrorList &errors,
                                                        int reiseart, const QString &land, bool privat)
{
    const Country country = rules(context).land;
    if (country == Country::None)
        return {};
    return allowance(context, errors, country == Country::Switzerland && privat ? 3 : 1, reiseart, land);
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

cPauschale::Found cPauschale::GetPauschaleKilometer(const iQueryContext &context, ErrorList &errors,
                                                    const Kilometerwahl &fahrt)
{
    const int typ = mileageType(rules(context).land, fahrt);
    return typ == 0 ? Found() : GetObject(context, errors, Kilometer, typ);
}

cPauschale::Found cPauschale::GetPauschaleKuerzung(const iQueryContext &context, ErrorList &errors,
                                                   Mahlzeit mahlzeit)
{
    return rules(context).land == Country::None ? Found() : GetObject(context, errors, Kuerzung, mahlzeit);
}

// The reduction is in hundredths of a percent. The only division comes last, so that every half is met.
double cPauschale::KuerzungGetBetrag(const cPauschale &verpflegung, QDate day) const
{
    return roundHalfUp(pauschaleSatz.GetPSatzFromDate(day) * verpflegung.pauschaleSatz.GetPSatzFromDate(day) /
                       10000);
}

double cPauschale::SachbezugGetBetrag(const iQueryContext &context, ErrorList &errors, Mahlzeit mahlzeit,
                                      QDate day)
{
    if (ArtGetString(Sachbezug, rules(context).land).isEmpty())
        return 0;
    const Found found = GetObject(context, errors, Sachbezug, mahlzeit);
    return found ? found->pauschaleSatz.GetPSatzFromDate(day) : 0;
}
