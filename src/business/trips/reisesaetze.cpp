#include "business/trips/reisesaetze.h"

#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "business/firm/waehrung.h"
#include "business/trips/triprules.h"
#include "rules/belegarten.h"

Reisesaetze::Reisesaetze(const iQueryContext &context, ErrorList &errors)
    : pauschalen(ofFirm<Pauschalen>(context, errors)),
      steuersaetze(ofFirm<Steuersaetze>(context, errors)),
      konten(ofFirm<Konten>(context, errors))
{
    const iCurrentFirm current(context);
    const auto firm = current.GetObject(errors);
    if (!firm)
        return;
    const Rules countries = rules(context);
    land = firm->faLand;
    regeln = TripRules::of(countries.land);
    belegarten = countries.belegarten;
    waehrung = firm->waehrung;
    if (const auto currency = current.GetStandardWaehrung()) {
        kurs = currency->kurs == 0 ? 1 : currency->kurs;
        faktor = currency->faktor;
    }
}

QString Reisesaetze::GetBelegart(const cBeleg &receipt) const
{
    return BelegartGetName(receipt.belegtext, konten->GetGruppeViaName(receipt.belegtext), belegarten);
}

// Only Switzerland has such receipts.
std::optional<Pauschalbeleg> Reisesaetze::GetPauschalbeleg(const cBeleg &receipt) const
{
    if (belegarten != Country::Switzerland)
        return {};
    const bool isTicket = istFahrkarte(receipt.belegtext);
    if (!isTicket && !sameText(receipt.belegtext, u"Eigenbeleg"))
        return {};
    const Pauschalbeleg kind{isTicket ? cPauschale::Verkehr : cPauschale::Sachbezug, receipt.belegArt};
    return kind.name().isEmpty() ? std::nullopt : std::optional(kind);
}

QString Pauschalbeleg::name() const
{
    return art == cPauschale::Verkehr ? OEVGetName(typ) : mLookupAndFormat::PauschaleCHGetNameEigenbeleg(typ);
}

bool Reisesaetze::zahltFirma(const cBeleg &receipt) const
{
    const cKonto *type = konten->GetObjectViaName(receipt.zahlungsart);
    return !receipt.zahlungsart.isEmpty() && !(type && type->art == cKonto::Privat);
}
