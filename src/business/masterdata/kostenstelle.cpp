/*
 * Stores cost centres and guards their names, which other tables hold as plain text. Because of
 * that, check and checkDelete both ask isUnused, and a name in use can be neither changed nor
 * deleted. Other records call require to make sure that the name they are given exists.
 */
#include "business/masterdata/kostenstelle.h"

const FieldTable &cKostenstelle::fields() const
{
    static const FieldTable table("KOSTENSTELLE", "Name",
                                  {field<&cKostenstelle::name>("Name"),
                                   field<&cKostenstelle::beschreibung>("Beschreibung"),
                                   field<&cKostenstelle::bemerkung>("Bemerkung")});
    return table;
}

bool cKostenstelle::require(Check &c, const QString &name)
{
    return c.require(name.isEmpty() || exists<cKostenstelle>(c.record().CreateQuery(), u"Name"_s, name),
                     u"Die Kostenstelle '%1' ist nicht gültig!"_s.arg(name));
}

// A table that starts to name cost centres needs an entry here, or its records would be left with
// a name that no longer exists. Bookings have two such columns, hence two entries.
bool cKostenstelle::isUnused(Check &c, const QString &name)
{
    return c.unused(
        name,
        {{"FAHRT", "Kostenstelle", u"Zur Kostenstelle '%1' sind bereits Fahrten vorhanden."},
         {"FAHRTVORLAGE", "Kostenstelle", u"Die Kostenstelle '%1' wird in den Fahrtvorlagen verwendet."},
         {"REISE", "Kostenstelle", u"Zur Kostenstelle '%1' sind bereits Reisen vorhanden."},
         {"REISEVORLAGE", "Kostenstelle", u"Die Kostenstelle '%1' wird in den Reisevorlagen verwendet."},
         {"BELEG", "Kostenstelle", u"Zur Kostenstelle '%1' sind bereits Belege vorhanden."},
         {"BUCHUNGSLISTE", "Kostenstelle1", u"Zur Kostenstelle '%1' sind bereits Buchungen vorhanden."},
         {"BUCHUNGSLISTE", "Kostenstelle2", u"Zur Kostenstelle '%1' sind bereits Buchungen vorhanden."}});
}

void cKostenstelle::check(Check &c)
{
    c.require(!name.isEmpty(), u"Der Name ist nicht vorhanden!"_s);
    c.unique("Name", name, u"Der Name ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.firm();
    // The old name is looked up, not the new one, since that is what the other records still hold.
    // An empty old name passes without a lookup.
    const QString oldName = c.changed("Name", name).toString();
    c.require(oldName.isEmpty() || isUnused(c, oldName), u"Der Name kann nicht geändert werden!"_s);
}

void cKostenstelle::checkDelete(Check &c)
{
    c.require(isUnused(c, name), u"Die Kostenstelle '%1' kann nicht gelöscht werden!"_s.arg(name));
}
