#include "business/vehicles/fahrer.h"

#include "business/firm/currentfirm.h"
#include "persistence/convertnummer.h"

// Where drivers are named by their numbers.
static const std::initializer_list<Use> driverUses = {
    {"FAHRT", "PersNr_id", u"Zum Fahrer '%1' sind bereits Fahrten vorhanden."},
    {"FAHRTVORLAGE", "PersNr_id", u"Der/Die Fahrer/-in '%1' wird in den Fahrtvorlagen verwendet."},
    {"REISE", "PersNr_id", u"Zum Fahrer '%1' sind bereits Reisen vorhanden."},
    {"REISEVORLAGE", "PersNr_id", u"Der/Die Fahrer/-in '%1' wird in den Reisevorlagen verwendet."},
    {"VORGABEN", "AL_FB_StandardFahrer",
     u"Der/Die Fahrer/-in '%1' wird als Standardfahrer/-in in den Fahrtvorgaben verwendet."},
    {"VORGABEN", "AL_RK_StandardFahrer",
     u"Der/Die Fahrer/-in '%1' wird als Standardreisende/-r in den Reisevorgaben verwendet."}};

const FieldTable &cFahrer::fields() const
{
    using F = cFahrer;
    static const FieldTable table("FAHRER", "Matchcode",
                                  {field<&F::matchcode>("Matchcode"),
                                   field<&F::anrede>("Anrede"),
                                   field<&F::geschlecht>("Geschlecht"),
                                   field<&F::gruppe>("Gruppe"),
                                   field<&F::gruppeNr>("GruppeNr"),
                                   field<&F::personalNr>("PersNr_id"),
                                   field<&F::status>("Status"),
                                   field<&F::vorname>("Vorname"),
                                   field<&F::name>("Name"),
                                   field<&F::zusatz>("Zusatz"),
                                   field<&F::strasse>("Strasse"),
                                   field<&F::strassenNr>("Strasse_Nr"),
                                   field<&F::plz>("Plz"),
                                   field<&F::ort>("Ort"),
                                   field<&F::land>("Land"),
                                   field<&F::postfachplz>("Postfach_Plz"),
                                   field<&F::postfachNr>("Postfach_Nr"),
                                   field<&F::pfverwenden>("PfVerwenden"),
                                   field<&F::telefon>("Telefon"),
                                   field<&F::telefax>("Telefax"),
                                   field<&F::email>("Email"),
                                   field<&F::notizen>("Notizen"),
                                   field<&F::bankKonto>("BankKonto"),
                                   field<&F::bankBlz>("BankBlz"),
                                   field<&F::bankIban>("BankIBAN"),
                                   field<&F::bankBic>("BankBIC"),
                                   field<&F::bankName>("BankName"),
                                   field<&F::bankInhaber>("BankInhaber"),
                                   field<&F::pauschaleKilometergeld>("PauschaleKilometergeld"),
                                   field<&F::pauschaleUebernachtung>("PauschaleUebernachtung"),
                                   field<&F::pauschaleVerpflegung>("PauschaleVerpflegung")});
    return table;
}

bool cFahrer::NewBeforeCheckSave(ErrorList &errors, bool)
{
    if (personalNr.isEmpty())
        personalNr = cConvertNummer{gruppe, gruppeNr}.Join();
    if (personalNr == u"0"_s)
        personalNr.clear();
    const cConvertNummer parts = cConvertNummer::Split(personalNr);
    gruppe = parts.gruppe;
    gruppeNr = parts.gruppeNr;

    if (matchcode.isEmpty())
        matchcode = name.isEmpty() || vorname.isEmpty() ? name + vorname : name + u'_' + vorname;
    matchcode = mLookupAndFormat::ConvertStringToMatchcode(matchcode);
    return isNew() || renumberUses(errors);
}

void cFahrer::check(Check &c)
{
    c.require(!personalNr.isEmpty(), u"Die Personalnummer ist nicht vorhanden!"_s);
    c.require(!name.trimmed().isEmpty(), u"Der Name ist nicht vorhanden!"_s);
    if (!personalNr.isEmpty())
        c.unique("PersNr_id", personalNr,
                 u"Die Personalnummer ist nicht eindeutig (wird bereits verwendet)!"_s);
    if (c.require(!matchcode.isEmpty(), u"Der Matchcode ist nicht vorhanden!"_s))
        c.unique("Matchcode", matchcode, u"Der Matchcode ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.firm();
}

void cFahrer::checkDelete(Check &c)
{
    c.require(personalNr.isEmpty() || c.unused(personalNr, driverUses, GetFahrerName()),
              u"Fahrer/-in %1 kann nicht gelöscht werden!"_s.arg(GetFahrerName()));
}

// What names the driver by a former number gets the new one.
bool cFahrer::renumberUses(ErrorList &errors) const
{
    Check c(*this, errors);
    const bool done = c.rename("PersNr_id", personalNr, {{"FAHRTPROTOKOLL", "PersNr_id", u""}}) &&
                      c.rename("PersNr_id", personalNr, driverUses);
    iCurrentFirm::ClearCache(); // has the defaults
    return done;
}

QString cFahrer::GetFahrerName(Namensform form) const
{
    if (name.isEmpty() || vorname.isEmpty())
        return name + vorname;
    return form == NameVorname ? name + u", "_s + vorname : vorname + u' ' + name;
}

bool cFahrer::SetNextPersNr(ErrorList &errors)
{
    const auto next = cConvertNummer::Next(CreateQuery(), fields(), personalNr);
    if (!next)
        return GetDB().addError(errors);
    gruppe = next->gruppe;
    gruppeNr = next->gruppeNr;
    personalNr = next->Join();
    return true;
}

bool cFahrer::CreateNew(const iQueryContext &context, cFahrer &driver, ErrorList &errors)
{
    driver.firma_id = context.GetFirmaID();
    driver.notizen = u"Neue(r) Fahrer(in) (automatisch erzeugt!)"_s;
    return ((!driver.personalNr.isEmpty() || driver.SetNextPersNr(errors)) && driver.Save(errors)) ||
           fail(errors, u"Der/Die Fahrer/-in '%1' konnte nicht angelegt werden!"_s.arg(
                            driver.GetFahrerName(NameVorname)));
}
