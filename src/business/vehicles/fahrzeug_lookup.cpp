#include "business/vehicles/fahrzeug.h"

#include "core/badge.h"
#include "core/datetime.h"
#include "core/joinparts.h"
#include "rules/reisefahrzeuge.h"

// Files from elsewhere may have none of the second.
static const QString inUse = u"Kennzeichen = ? AND Historisch IS NOT 1"_s;

cMenuList cFahrzeug::ArtGetMenuList()
{
    return {{u"Personenwagen"_s, u"1"_s}, {u"Motorrad/Motorroller"_s, u"2"_s}, {u"Moped/Mofa"_s, u"3"_s}};
}

QString cFahrzeug::GetArt(int art)
{
    return art > 0 && art <= ArtGetMenuList().size()
               ? QString::fromUtf16(reisefahrzeuge(homeOf(edition()))[art].name)
               : QString();
}

QString cFahrzeug::GetPrefixFahrzeugArt(int status)
{
    return status == Dienst ? u"D"_s : status == Privat ? u"P"_s : QString();
}

QIcon cFahrzeug::GetIconFahrzeugArt(int status)
{
    return badge(GetPrefixFahrzeugArt(status), status == Dienst ? 0x70BE5D : 0xCF884C);
}

QString cFahrzeug::GetBezeichnung() const
{
    return joinParts({kennzeichen, typ}) + (historisch ? u" (historisch)"_s : QString());
}

const Conditions &cFahrzeug::conditions()
{
    static const Conditions table{oneOf(u"status"_s, {u"Status = 1"_s, u"Status = 0"_s}),
                                  equals(u"art"_s, u"Art"_s),
                                  oneOf(u"historischAusblenden"_s, {u"Historisch IS NOT 1"_s}),
                                  contains(u"kennzeichen"_s, {u"Kennzeichen"_s}),
                                  contains(u"hersteller"_s, {u"Typ"_s}),
                                  contains(u"notiz"_s, {u"Notizen"_s})};
    return table;
}

std::vector<cFahrzeug> cFahrzeug::GetList(const iQueryContext &context, ErrorList &errors,
                                          const Dictionary &search)
{
    return list<cFahrzeug>(context, errors, matching(conditions(), search, u"Kennzeichen"_s));
}

cMenuList cFahrzeug::GetMenuList(const iQueryContext &context, ErrorList &errors, bool offerAll,
                                 const Dictionary &search)
{
    const std::vector<cFahrzeug> vehicles = GetList(context, errors, search);
    cMenuList menu;
    if (vehicles.empty())
        menu.AddRow(u"Kein Fahrzeug"_s);
    else if (offerAll)
        menu.AddRow(u"Alle Fahrzeuge"_s);
    for (const cFahrzeug &vehicle : vehicles)
        menu.AddRow(vehicle.GetBezeichnung(), vehicle.GetRowID());
    return menu;
}

QStringList cFahrzeug::GetListKennzeichen(const iQueryContext &context, ErrorList &errors)
{
    QStringList plates;
    for (const cFahrzeug &vehicle : GetList(context, errors, {{u"historischAusblenden"_s, true}}))
        plates << vehicle.kennzeichen;
    return plates;
}

cMenuList cFahrzeug::TypGetMenuList(const iQueryContext &context, ErrorList &errors)
{
    return enteredTexts(context, errors, tableOf<cFahrzeug>(context), u"Typ"_s);
}

cMenuList cFahrzeug::KraftstoffartGetMenuList(const iQueryContext &context, ErrorList &errors)
{
    return enteredTexts(context, errors, tableOf<cFahrzeug>(context), u"Kraftstoff"_s);
}

std::shared_ptr<cFahrzeug> cFahrzeug::GetObject(const iQueryContext &context, ErrorList &errors, RowId number)
{
    return number == 0
               ? nullptr
               : only<cFahrzeug>(context, errors, {.where = u"Fahrzeug_id = ?"_s, .values = {number}});
}

std::shared_ptr<cFahrzeug> cFahrzeug::GetObjectViaKennzeichen(const iQueryContext &context, ErrorList &errors,
                                                              const QString &kennzeichen)
{
    return only<cFahrzeug>(context, errors, {.where = inUse, .values = {kennzeichen}});
}

RowId cFahrzeug::GetValueRowIDViaKennzeichen(const iQueryContext &context, ErrorList &errors,
                                             const QString &kennzeichen)
{
    return rowIds(context, errors, tableOf<cFahrzeug>(context), {.where = inUse, .values = {kennzeichen}})
        .value(0);
}

bool cFahrzeug::KennzeichenExists(const iQueryContext &context, const QString &kennzeichen)
{
    return count(context, tableOf<cFahrzeug>(context), {.where = inUse, .values = {kennzeichen}})
               .value_or(0) > 0;
}

bool cFahrzeug::Exist(const iQueryContext &context, const cFahrzeug &vehicle)
{
    const auto found = count(
        context, tableOf<cFahrzeug>(context),
        {.where = u"Kennzeichen = ? AND FahrgstNr_id = ? AND AnfangKmStand = ? AND Historisch = ?"_s,
         .values = {vehicle.kennzeichen, vehicle.fahrgestell, vehicle.anfangkmstand, vehicle.historisch}});
    return found.value_or(0) > 0;
}

static Selection due(QDate day)
{
    return {.where = u"Tuev <> '' AND Tuev <= ?"_s, .values = {day}, .order = u"Kennzeichen"_s};
}

std::vector<cFahrzeug> cFahrzeug::GetListTuev(const iQueryContext &context, ErrorList &errors, QDate day)
{
    return list<cFahrzeug>(context, errors, due(day));
}

int cFahrzeug::GetTODOAnzahlTuev(const iQueryContext &context)
{
    return int(count(context, tableOf<cFahrzeug>(context), due(mDateTime::GetCurrentDate())).value_or(0));
}
