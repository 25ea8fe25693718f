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
