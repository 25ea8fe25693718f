#include "records/reisevorlage.h"

#include "records/kostenstelle.h"

const FieldTable &cReiseVorlage::fields() const
{
    using V = cReiseVorlage;
    static const FieldTable table(
        "REISEVORLAGE", "Vorlagetext",
        {field<&V::vorlagetext>("Vorlagetext"), field<&V::fahrzeug_id>("Fahrzeug_id"),
         field<&V::kostenstelle>("Kostenstelle"), field<&V::persNr_id>("PersNr_id"), field<&V::art>("Art"),
         field<&V::kmgefahren>("KmFahrt"), field<&V::startplz>("ReiseStartPlz"),
         field<&V::startort>("ReiseStartOrt"), field<&V::startstrasse>("ReiseStartStrasse"),
         field<&V::zielplz>("ReiseZielPlz"), field<&V::zielort>("ReiseZielOrt"),
         field<&V::zielstrasse>("ReiseZielStrasse"), field<&V::ziellandID>("ReiseZielLandID"),
         field<&V::zwischenziel>("Zwischenziel"), field<&V::grundderreise>("GrundDerReise")});
    return table;
}

bool cReiseVorlage::NewBeforeCheckSave(ErrorList &errors, bool withChecks)
{
    Check c(*this, errors);
    if (!withChecks)
        return true;
    const bool named = c.require(!vorlagetext.isEmpty(), u"Der Vorlagentext ist nicht vorhanden!"_s);
    const bool known =
        kostenstelle.isEmpty() || exists<cKostenstelle>(CreateQuery(), u"Name"_s, kostenstelle);
    return c.require(known, u"Die Kostenstelle '%1' ist nicht gültig!"_s.arg(kostenstelle)) && named;
}

void cReiseVorlage::check(Check &c)
{
    c.unique("Vorlagetext", vorlagetext, u"Der Vorlagentext ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.firm();
}

std::vector<cReiseVorlage> cReiseVorlage::GetList(const iQueryContext &context, ErrorList &errors,
                                                  const Vorlagensuche &search)
{
    Selection selection{.order = search.order};
    if (search.fahrzeug)
        selection.narrow(u"Fahrzeug_id IN (0, ?)"_s, {search.fahrzeug});
    selection.search({u"Vorlagetext"_s, u"GrundDerReise"_s}, search.text);
    return list<cReiseVorlage>(context, errors, selection);
}

Dictionary cReiseVorlage::ConvertForExport() const
{
    const Rows countries = GetDB().select(u"SELECT Name FROM LAND WHERE Land_id = ? AND Firma_id = ?"_s,
                                          {ziellandID, CreateQuery().GetFirmaID()});
    return {
        {u"Firma_id"_s, QString::number(firma_id)},
        {u"Vorlagetext"_s, vorlagetext},
        {u"Fahrzeug_id"_s, fahrzeug_id ? QString::number(fahrzeug_id) : QString()},
        {u"PersNr_id"_s, persNr_id},
        {u"Art"_s, QString::number(art)},
        {u"Kostenstelle"_s, kostenstelle},
        {u"KmGefahren"_s, QString::number(kmgefahren)},
        {u"ReiseStartPlz"_s, startplz},
        {u"ReiseStartOrt"_s, startort},
        {u"ReiseStartStrasse"_s, startstrasse},
        {u"ReiseZielPlz"_s, zielplz},
        {u"ReiseZielOrt"_s, zielort},
        {u"ReiseZielStrasse"_s, zielstrasse},
        {u"ReiseZielLand"_s, countries.isEmpty() ? QString() : countries.first().text(u"Name"_s)},
        {u"Zwischenziel"_s, cZwischenziel::GetZwischenziel(zwischenziel)},
        {u"GrundDerReise"_s, grundderreise},
    };
}
