/*
 * Stores the countries abroad and keeps the records that refer to them by number or name in step.
 * On saving, NewBeforeCheckSave settles the number and fetches the stored name, which
 * NewUpdateCascade needs later to carry a new name into flat rates and days of trips. On deletion,
 * checkDelete refuses a country in use, and NewDeleteCascade removes its flat rates abroad.
 * Landsuche turns a search into the conditions that GetList and the menu use.
 */
#include "business/masterdata/land.h"

#include "business/firm/firma.h"
#include "business/masterdata/pauschale.h"

#include <algorithm>

// The position is the number stored as Gruppe, so the order must stay and new entries belong at
// the end.
static const QString continents[] = {u"Keine Angabe"_s, u"Europa"_s, u"Afrika"_s,
                                     u"Amerika"_s,      u"Asien"_s,  u"Australien"_s};

const FieldTable &cLand::fields() const
{
    static const FieldTable table("LAND", "Name",
                                  {field<&cLand::land_id>("Land_id"), field<&cLand::name>("Name"),
                                   field<&cLand::gruppe>("Gruppe"), field<&cLand::isoCode>("ISOCode"),
                                   field<&cLand::status>("Status"), field<&cLand::gueltigAb>("GueltigAb"),
                                   field<&cLand::gueltigBis>("GueltigBis")});
    return table;
}

bool cLand::NewBeforeCheckSave(ErrorList &errors, bool)
{
    if (isNew()) {
        // A new country may bring its own number, but loses it if the firm has that number
        // already; 0 then asks for a fresh one below.
        if (exists<cLand>(CreateQuery(), u"Land_id"_s, land_id))
            land_id = 0;
    } else {
        const Rows stored =
            GetDB().select(u"SELECT Name, Land_id FROM LAND WHERE _rowid = ?"_s, {GetRowID()});
        if (stored.isEmpty())
            return GetDB().addError(errors);
        m_storedName = stored.first().text(u"Name"_s);
        // The stored number replaces whatever the object holds, so saving can't change it.
        land_id = stored.first().integer(u"Land_id"_s);
    }
    if (land_id != 0)
        return true;
    // Trips and their templates keep the number of a country that was deleted.
    const Rows last =
        GetDB().select(u"SELECT MAX(IFNULL((SELECT MAX(Land_id) FROM LAND WHERE Firma_id = ?1), 0), "
                       "IFNULL((SELECT MAX(ZielLandID) FROM REISE WHERE Firma_id = ?1), 0), "
                       "IFNULL((SELECT MAX(ReiseZielLandID) FROM REISEVORLAGE WHERE Firma_id = ?1), 0))"_s,
                       {firma_id});
    if (!last.ok())
        return GetDB().addError(errors);
    // If the countries end at 7 but a trip still holds 9, the new number is 10; with no records at
    // all it is 1. IFNULL is needed in the query because MAX with several arguments gives NULL as
    // soon as one of them is NULL.
    land_id = last.first().value(0).toLongLong() + 1;
    return true;
}

// Separate from check so that BatchChange can test the code alone.
void cLand::checkIsoCode(Check &c) const
{
    c.require(isoCode.isEmpty() || isoCode.size() == 2, u"Der ISO-Code muss aus 2 Buchstaben bestehen!"_s);
}

void cLand::check(Check &c)
{
    c.require(!name.isEmpty(), u"Der Name des Landes ist nicht vorhanden"_s);
    checkIsoCode(c);
    // The list holds countries abroad, so the firm's own country is refused here.
    c.require(!sameText(name, cFirma::GetLand(CreateQuery())),
              u"Das eigene Land kann nicht hinzugefügt werden!"_s);
    c.unique("Name", name, u"Der Name ist nicht eindeutig (wird bereits verwendet)!"_s);
}

// The flat rates of the country ?1 in the row ?2 of the firm ?3. In older files two countries may have the
// same number.
static const QString ratesOfCountry =
    u"ALand_id = ?1 AND Firma_id = ?3 AND ALandName NOT IN (SELECT Name FROM LAND WHERE Firma_id = ?3 AND "
    "_rowid <> ?2)"_s;

// The days of trips and the flat rates follow a country to its new name. Who has such a trip open must read
// it again: he would write the former name back.
bool cLand::NewUpdateCascade(ErrorList &errors)
{
    if (name == m_storedName)
        return true;
    // The column is put into the text because a name of a column can't be bound; the values are.
    const auto renameDays = [&](const QString &column) {
        return GetDB().execute(
            u"UPDATE TAGESPAUSCHALE SET %1 = ? WHERE %1 = ? AND Firma_id = ?"_s.arg(column),
            {name, m_storedName, firma_id});
    };
    // The order counts: trips are found through the old name in their days, so their version has
    // to rise before the days are renamed. An empty stored name skips the days, or all those
    // without a country would receive the new one. A failing step stops the rest.
    const bool done =
        GetDB().execute(u"UPDATE PAUSCHALE SET ALandName = ?4, _version = _version + 1 WHERE "_s +
                            ratesOfCountry,
                        {land_id, GetRowID(), firma_id, name}) &&
        (m_storedName.isEmpty() ||
         (GetDB().execute(
              u"UPDATE REISE SET _version = _version + 1 WHERE Firma_id = ?2 AND Reise_id IN "
              "(SELECT Reise_id FROM TAGESPAUSCHALE WHERE Firma_id = ?2 AND ?1 IN (VLand, UELand))"_s,
              {m_storedName, firma_id}) &&
          renameDays(u"VLand"_s) && renameDays(u"UELand"_s)));
    return done || GetDB().addError(errors);
}

void cLand::checkDelete(Check &c)
{
    constexpr const char16_t *used = u"Das Land '%1' wird bereits in einer Auslandreise verwendet.";
    // Days of trips hold the name, trips and templates the number, so both are searched. The name
    // is handed to the second search as well, for its messages.
    c.require(c.unused(name, {{"TAGESPAUSCHALE", "VLand", used}, {"TAGESPAUSCHALE", "UELand", used}}) &&
                  c.unused(QString::number(land_id),
                           {{"REISE", "ZielLandID", used},
                            {"REISEVORLAGE", "ReiseZielLandID",
                             u"Das Land '%1' wird in den Reisevorlagen verwendet."}},
                           name),
              u"Das Land kann nicht gelöscht werden!"_s);
}

bool cLand::NewDeleteCascade(ErrorList &errors)
{
    // If two countries share the number 5, a rate that bears the other one's name survives.
    // ratesOfCountry expects number, row and firm as the first three values, so further ones start
    // at ?4.
    return GetDB().execute(u"DELETE FROM PAUSCHALE WHERE Art = ?4 AND "_s + ratesOfCountry,
                           {land_id, GetRowID(), firma_id, int(cPauschale::Ausland)}) ||
           GetDB().addError(errors);
}

bool cLand::BatchChange(ErrorList &errors, const cLandStapelBearbeiten &change)
{
    // A value that isn't set leaves the field alone. The fields change before the test, so after a
    // failure the object differs from the stored record.
    isoCode = change.isoCode.value_or(isoCode);
    gruppe = change.gruppe.value_or(gruppe);
    gueltigAb = change.gueltigAb.value_or(gueltigAb);
    gueltigBis = change.gueltigBis.value_or(gueltigBis);
    status = change.status.value_or(status);
    Check c(*this, errors);
    // The code is tested only when it is being set, so an old one doesn't keep a country from
    // getting, say, another continent.
    if (change.isoCode)
        checkIsoCode(c);
    return c.passed() && Save(errors, false);
}

RowId cLand::GetLandID(const iQueryContext &context, ErrorList &errors, const QString &name)
{
    const auto found = list<cLand>(context, errors, {.where = u"Name = ?"_s, .values = {name}, .most = 1});
    // 0 stands for no country, as it does before a number is given out. A failed query gives 0
    // too; the difference shows in errors.
    return found.empty() ? 0 : found.front().land_id;
}

QString cLand::GetNameViaLandID(const iQueryContext &context, ErrorList &errors, RowId landId)
{
    const auto found =
        list<cLand>(context, errors, {.where = u"Land_id = ?"_s, .values = {landId}, .most = 1});
    return found.empty() ? QString() : found.front().name;
}

// Countries that came with a flat rate into an older file have columns without a value.
Selection Landsuche::selection() const
{
    Selection selection{.order = u"Name"_s};
    if (aktiv)
        selection.narrow(u"IFNULL(Status, 0) = ?"_s, {*aktiv});
    // Finds overlapping periods: a search from 1 to 31 May finds a country valid from 20 May to 10
    // June, but not one that starts on 1 June. A missing start or end counts as open.
    if (von.isValid() && bis.isValid()) {
        selection.narrow(u"IFNULL(GueltigAb, '') <= ?"_s, {bis});
        selection.narrow(u"IFNULL(GueltigBis, '') = '' OR GueltigBis >= ?"_s, {von});
    }
    if (gruppe)
        selection.narrow(u"IFNULL(Gruppe, 0) = ?"_s, {*gruppe});
    selection.search({u"Name"_s}, name);
    selection.search({u"ISOCode"_s}, isoCode);
    selection.search({u"Name"_s, u"ISOCode"_s}, text);
    // One placeholder for each name: three names give "(?, ?, ?)". The test for an empty list is
    // needed because the first placeholder is written in any case.
    if (!ohne.isEmpty())
        selection.narrow(u"Name NOT IN (?"_s + u", ?"_s.repeated(ohne.size() - 1) + u')',
                         QVariantList(ohne.begin(), ohne.end()));
    return selection;
}

std::vector<cLand> cLand::GetList(const iQueryContext &context, ErrorList &errors, const Landsuche &search)
{
    std::vector<cLand> countries = list<cLand>(context, errors, search.selection());
    // The database may order names differently from compareText, so its order isn't enough for
    // display.
    std::ranges::stable_sort(countries,
                             [](const cLand &a, const cLand &b) { return compareText(a.name, b.name) < 0; });
    return countries;
}

cMenuList cLand::GetMenuList(const iQueryContext &context, ErrorList &errors, const Landsuche &search)
{
    cMenuList rows;
    for (const cLand &country : GetList(context, errors, search))
        rows.AddRow(country.name, country.land_id);
    return rows;
}

cMenuList cLand::GruppeGetMenulist()
{
    cMenuList rows;
    // The size before the row is added is the continent's position, so the values run from 0 to 5
    // as in the array.
    for (const QString &continent : continents)
        rows.AddRow(continent, rows.size());
    // Changes the menu's text alone; the array keeps the wording that GetGruppe compares with.
    rows.first().name = u"Keine"_s;
    return rows;
}

int cLand::GetGruppe(const QString &name)
{
    const auto found =
        std::ranges::find_if(continents, [&](const QString &continent) { return sameText(continent, name); });
    return found == std::end(continents) ? -1 : int(found - std::begin(continents));
}
