#include "records/currentfirm.h"

#include "core/log.h"
#include "records/countries.h"
#include "records/firma.h"
#include "records/firmcache.h"
#include "records/vorgaben.h"
#include "records/waehrung.h"

namespace {

FirmCache<std::shared_ptr<const cFirma>> knownFirms;
FirmCache<std::shared_ptr<const cVorgaben>> knownDefaults;
FirmCache<std::shared_ptr<const cWaehrung>> knownCurrencies;

// The tax offices of all of them use the same prefix and postfix.
constexpr const char16_t *federalStates[] = {
    u"Baden-Württemberg",
    u"Bayern",
    u"Berlin",
    u"Brandenburg",
    u"Hansestadt Bremen",
    u"Hansestadt Hamburg",
    u"Hessen",
    u"Mecklenburg-Vorpommern",
    u"Niedersachsen",
    u"Nordrhein-Westfalen",
    u"Rheinland-Pfalz",
    u"Saarland",
    u"Sachsen",
    u"Sachsen-Anhalt",
    u"Schleswig-Holstein",
    u"Thüringen",
};

bool isFederalState(const QString &name)
{
    return std::any_of(std::begin(federalStates), std::end(federalStates),
                       [&](const char16_t *state) { return sameText(name, state); });
}

} // namespace

void cCurrentFirmInfo::ClearCache()
{
    diagnostic(u"[cCurrentFirmInfo.ClearCache]"_s);
    knownFirms.clear();
    knownDefaults.clear();
    knownCurrencies.clear();
}

std::shared_ptr<const cFirma> cCurrentFirmInfo::GetObject() const
{
    return knownFirms.get(m_context, [](const iQueryContext &context) {
        ErrorList errors;
        auto firm = std::make_shared<cFirma>(context);
        if (firm->Load(context.GetFirmaID(), errors))
            return std::shared_ptr<const cFirma>(firm);
        Session::current().showErrors(errors);
        return std::shared_ptr<const cFirma>();
    });
}

std::shared_ptr<const cVorgaben> cCurrentFirmInfo::GetVorgaben() const
{
    return knownDefaults.get(m_context, [](const iQueryContext &context) {
        ErrorList errors;
        std::shared_ptr<const cVorgaben> defaults = one<cVorgaben>(context, errors, {});
        if (!defaults)
            Session::current().showError(u"Fehler beim Laden der Vorgaben!"_s);
        return defaults;
    });
}

std::shared_ptr<const cWaehrung> cCurrentFirmInfo::GetStandardWaehrung() const
{
    return knownCurrencies.get(m_context, [this](const iQueryContext &context) {
        ErrorList errors;
        std::shared_ptr<const cWaehrung> currency = byKey<cWaehrung>(context, errors, GetWaehrung());
        if (!currency)
            Session::current().showError(u"Fehler beim Laden der Standardwährung!"_s);
        return currency;
    });
}

template <typename T>
T cCurrentFirmInfo::value(T cFirma::*member) const
{
    const auto firm = GetObject();
    return firm ? (*firm).*member : T();
}

QString cCurrentFirmInfo::GetName() const
{
    return value(&cFirma::name);
}

QString cCurrentFirmInfo::GetOrt() const
{
    return value(&cFirma::ort);
}

QString cCurrentFirmInfo::GetLand() const
{
    return value(&cFirma::faLand);
}

int cCurrentFirmInfo::GetLandID() const
{
    const auto firm = GetObject();
    return firm ? mLookupAndFormat::LookupLandKZ(firm->faLand) : -1;
}

QString cCurrentFirmInfo::GetWaehrung() const
{
    return value(&cFirma::waehrung);
}

QString cCurrentFirmInfo::GetKontenplan() const
{
    return value(&cFirma::kontenplan);
}

int cCurrentFirmInfo::GetKontenplanID() const
{
    return value(&cFirma::kontenplanID);
}

cColor cCurrentFirmInfo::GetFarbe() const
{
    return value(&cFirma::farbe);
}

QString cCurrentFirmInfo::GetStandardCurrencyISOCode() const
{
    const auto currency = GetStandardWaehrung();
    return currency ? currency->isoCode : QString();
}

QDate cCurrentFirmInfo::GetDateFirstYearBegin() const
{
    const QDate begin = value(&cFirma::wjBegin);
    if (begin.isValid())
        return {begin.year(), begin.month(), 1};
    return {mDateTime::GetCurrentDate().year(), 1, 1};
}

void cCurrentFirmInfo::GetFirmData(Dictionary &values) const
{
    const std::shared_ptr<const cFirma> loaded = GetObject();
    const cFirma &firm = loaded ? *loaded : cFirma(m_context);
    // An IBAN has 22 characters in Germany, up to 34 elsewhere.
    QString ibanMask = u"#### #### #### #### #### ##"_s;
    if (QString(firm.bankIBAN).remove(u' ').size() > 22)
        ibanMask += u"## #### #### ##"_s;
    const std::shared_ptr<const cWaehrung> currency = GetStandardWaehrung();
    const bool federal = isFederalState(firm.faBundesland);
    const Dictionary::Entry entries[] = {
        {u"Firma_Name"_s, firm.name},
        {u"Firma_Zusatz"_s, firm.zusatz},
        {u"Firma_Geschaeftsfuehrer"_s, firm.geschaeftsfuehrer},
        {u"Firma_Strasse"_s, firm.strasse},
        {u"Firma_Plz"_s, firm.plz},
        {u"Firma_Ort"_s, firm.ort},
        {u"Firma_Telefon"_s, firm.telefon},
        {u"Firma_Telefax"_s, firm.telefax},
        {u"Firma_Email"_s, firm.email},
        {u"Firma_Internet"_s, firm.internet},
        {u"Firma_RegisterGericht"_s, firm.registerGericht},
        {u"Firma_RegisterNummer"_s, firm.registerNummer},
        {u"Firma_BankKonto"_s, firm.bankKonto},
        {u"Firma_BankBlz"_s, firm.bankBlz},
        {u"Firma_BankIBAN_Digital"_s, firm.bankIBAN},
        {u"Firma_BankBIC_Digital"_s, firm.bankBIC},
        {u"Firma_BankIBAN"_s, mString::SeparatString(firm.bankIBAN, ibanMask, u' ')},
        {u"Firma_BankBIC"_s, mString::SeparatString(firm.bankBIC, u"#### ## ## XXX", u' ')},
        {u"Firma_BankName"_s, firm.bankName},
        {u"Firma_UStPflicht"_s, firm.ustPflicht},
        {u"Firma_UStIDNummer"_s, firm.ustIDNummer},
        {u"Firma_Kontenplan"_s, firm.kontenplan},
        {u"Firma_FALand"_s, firm.faLand},
        {u"Firma_FABundesland"_s, firm.faBundesland},
        {u"Firma_FAStNrPrefix"_s, federal ? u"11"_s : QString()},
        {u"Firma_FAStNrPostfix"_s, federal ? u"57"_s : QString()},
        {u"Firma_StdCurrencyISO"_s, currency ? currency->isoCode : QString()},
        {u"Firma_StdCurrencyName"_s, currency ? currency->name : QString()},
        {u"Firma_StdCurrencySymbol"_s, currency ? currency->zeichen : QString()},
    };
    for (const Dictionary::Entry &entry : entries)
        values.set(entry.key, entry.value);
}
