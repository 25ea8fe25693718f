#include "views/receipts/kontoartbearbeiten.h"

#include "business/masterdata/steuersatz.h"
#include "core/session.h"

wKontoArtBearbeiten::wKontoArtBearbeiten(const EditorCall &call, const cKonto &proposed,
                                         const cMenuList &gruppen)
    : RecordEditor(call,
                   proposed.typ == cKonto::Belegart ? u"wBelegartBearbeiten"_s : u"wZahlungsartBearbeiten"_s),
      m_proposed(proposed)
{
    ErrorList errors;
    CBXSteuer.SetList(cSteuerSatz::GetMenuList(context(), errors));
    PMArt.SetList(gruppen);
    bind(EFArt, &cKonto::bezeichnung);
    bind(CBXSteuer, &cKonto::steuerSatz);
    bind(EFBeschreibung, &cKonto::bemerkung);
    bind(PMArt, &cKonto::art);
    setFields(form({{u"Name:"_s, atLeast(EFArt, 30)},
                    {u"Steuer:"_s, atLeast(CBXSteuer, 14)},
                    {u"Bemerkung:"_s, EFBeschreibung},
                    {u"Art:"_s, PMArt}}));
    CBXSteuer.setEnabled(proposed.typ == cKonto::Belegart);
}

bool wKontoArtBearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    record().typ = m_proposed.typ;
    record().art = m_proposed.art;
    record().bezeichnung = m_proposed.bezeichnung;
    return RecordEditor::loadRecord(id, errors);
}

std::shared_ptr<const cKonto> wKontoArtBearbeiten::create(const iQueryContext &context, cKonto::Typ typ,
                                                          const QString &name, const cMenuList &gruppen,
                                                          QWidget *parent)
{
    if (!grantAccess(Access::Konten, context.GetFirmaID(), Right::Neu, true))
        return nullptr;
    static const Kind belegart{.content = Content::Konten,
                               .noun = {Noun::Die, u"Belegart"_s, u"Belegarten"_s}},
        zahlungsart{.content = Content::Konten, .noun = {Noun::Die, u"Zahlungsart"_s, u"Zahlungsarten"_s}};
    cKonto proposed(context);
    proposed.typ = typ;
    proposed.art = typ == cKonto::Belegart ? cKonto::Allgemein : cKonto::Firma;
    proposed.bezeichnung = name;
    const auto params = std::make_shared<cDialogParams>(0, cDialogParams::New);
    params->resultButton = cDialogParams::Cancelled;
    params->parentReferenz = parent->window();
    wKontoArtBearbeiten window({typ == cKonto::Belegart ? belegart : zahlungsart, context, params}, proposed,
                               gruppen);
    window.run();
    return params->resultButton == cDialogParams::Ok ? window.sharedRecord() : nullptr;
}
