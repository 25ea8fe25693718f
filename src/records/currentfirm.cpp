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
        else
            diagnostic(u"neubau standardwaehrung"_s);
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
