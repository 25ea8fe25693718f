#include "business/journeys/vorlage.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/kostenstelle.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"

Selection Vorlagensuche::in(const QString &reason) const
{
    Selection selection{.order = order};
    if (fahrzeug)
        selection.narrow(u"Fahrzeug_id IN (0, ?)"_s, {fahrzeug});
    selection.search({u"Vorlagetext"_s, reason}, text);
    return selection;
}

std::vector<Field> cVorlage::commonFields(const Columns &columns)
{
    using V = cVorlage;
    using S = Strecke;
    using A = cAdresse;
    constexpr auto way = &V::strecke;
    return {field<&V::vorlagetext>("Vorlagetext"),
            field<&V::fahrzeug>("Fahrzeug_id"),
            field<&V::kostenstelle>("Kostenstelle"),
            field<&V::fahrer>("PersNr_id"),
            field<&V::art>("Art"),
            field<&V::kmgefahren>("KmFahrt"),
            field<way, &S::start, &A::plz>(columns.startPlz),
            field<way, &S::start, &A::ort>(columns.startOrt),
            field<way, &S::start, &A::strasse>(columns.startStrasse),
            field<way, &S::ziel, &A::plz>(columns.zielPlz),
            field<way, &S::ziel, &A::ort>(columns.zielOrt),
            field<way, &S::ziel, &A::strasse>(columns.zielStrasse),
            field<way, &S::zwischenziel>("Zwischenziel"),
            field<&V::grund>(columns.grund)};
}

bool cVorlage::NewBeforeCheckSave(ErrorList &errors, bool withChecks)
{
    if (!withChecks)
        return true;
    Check c(*this, errors);
    c.require(!vorlagetext.isEmpty(), u"Der Vorlagentext ist nicht vorhanden!"_s);
    cKostenstelle::require(c, kostenstelle);
    const bool isNamed = c.rename("Vorlagetext", vorlagetext, {{"VORGABEN", vorgabe(), u""}});
    iCurrentFirm::ClearCache(); // has the defaults
    return isNamed && c.passed();
}

void cVorlage::check(Check &c)
{
    c.unique("Vorlagetext", vorlagetext, u"Der Vorlagentext ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.firm();
}
