/*
 * Edits a firm in three panes and brings a new one into use. loadRecord() prepares an empty firm
 * or a copy, saveRecord() stores it with what it needs in one transaction, and saved() tells the
 * other windows. editFirma() runs this editor and, for a new firm, then opens its window and
 * offers master data to fill it.
 */
#include "views/masterdata/firmabearbeiten.h"

#include "business/exchange/newfirm.h"
#include "business/firm/vorgaben.h"
#include "business/firm/waehrung.h"
#include "core/session.h"
#include "mainwindow/contentwindow.h"
#include "rules/rules.h"
#include "views/masterdata/auswahlvorlage.h"

namespace {

// The firm must have been saved, since the currency refers to its row id. The code serves as name
// and sign until something better is known: EUR gets both, CHF gets a name and keeps CHF as its
// sign, USD stays USD in all three.
cWaehrung standardCurrency(const cFirma &firma)
{
    cWaehrung currency(firma.CreateQuery());
    currency.firma_id = firma.GetRowID();
    currency.isoCode = currency.name = currency.zeichen = firma.waehrung;
    if (currency.isoCode == u"EUR"_s) {
        currency.name = u"Euro"_s;
        currency.zeichen = u"€"_s;
    } else if (currency.isoCode == u"CHF"_s) {
        currency.name = u"Schweizer Franken"_s;
    }
    return currency;
}

} // namespace

wFirmabearbeiten::wFirmabearbeiten(const EditorCall &call) : PaneEditor(call, u"wFirmaBearbeiten"_s)
{
    notSaved += u" Die Datenbank ist unverändert."_s;
    setPanes({{u"Firma"_s, Firma}, {u"Fahrtenbuch"_s, Fahrtenbuch}, {u"Buchhaltung"_s, Buchhaltung}},
             row({stretch(), PBCancel, panes.PBPrevious, panes.PBNext, PBOK}));
}

bool wFirmabearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    if (!PaneEditor::loadRecord(id, errors))
        return false;
    cFirma &firma = record();
    // Taken before a new firm gets its default country; saved() compares it later to notice a
    // move.
    m_land = firma.faLand;
    if (id == 0) {
        firma.wjBegin = QDate(mDateTime::GetCurrentDate().year(), 1, 1);
        const Country home = homeOf(edition());
        firma.faLand = mLookupAndFormat::LookupLandName(int(home));
        firma.waehrung = currencyOf(home);
    } else if (id < 0) { // a copy gets its own chart of accounts
        firma.kontenplan.clear();
        firma.kontenplanID = cFirma(context()).kontenplanID;
    }
    return true;
}

// A new firm comes with its standard currency and its defaults, or not at all.
RowId wFirmabearbeiten::saveRecord(ErrorList &errors)
{
    cFirma &firma = record();
    // Has to be asked before Save(), which gives the firm its row id.
    const bool isNew = firma.isNew();
    Transaction transaction(context().GetDB(), errors);
    if (!transaction.isOpen()) {
        fail(errors, u"Transaktion konnte nicht gestartet werden."_s);
        return 0;
    }
    // Returning early skips the commit, so a firm whose currency or defaults fail isn't kept
    // either. The result 0 tells that nothing was saved.
    if (!firma.Save(errors))
        return 0;
    if (isNew) {
        cVorgaben defaults(firma.CreateQuery());
        defaults.firma_id = firma.GetRowID();
        defaults.reisekostenBericht.SetBerichtAuswahl(QList<bool>(7, true));
        if (!standardCurrency(firma).Save(errors) || !defaults.Save(errors))
            return 0;
    }
    return transaction.commit() ? firma.GetRowID() : 0;
}

void wFirmabearbeiten::saved(RowId id)
{
    changedEverything(id);
    for (cWindowDokument *window : cWindowDokument::windows())
        window->UpdateContent(int(Content::Firmen));
    const QString &land = record().faLand;
    // New firms and copies get no such message, nor does a country that countryOf() doesn't know.
    if (editMode() == cDialogParams::Edit && !sameText(land, m_land) && countryOf(land) != Country::None)
        Session::current().showAlert(u"Die Firma ist jetzt in einem anderen Land: %1."_s.arg(land),
                                     u"Dessen Pauschalen und Steuersätze bringt die Seite '%1'."_s.arg(
                                         findKind(Content::ImportVorlagen)->name));
    // Saving again in the same window then doesn't repeat the message.
    m_land = land;
}

void editFirma(const EditorCall &call)
{
    const auto &params = call.params;
    // A negative row id asks for a copy: -7 gives the original 7, while 0 and positive ids give 0.
    const RowId original = std::max<RowId>(0, -params->rowID);
    if (original && !grantAccess(Access::FirmaOeffnen, original, Right::Zugriff, true))
        return; // who may make new firms may not see all that there are
    wFirmabearbeiten(call).run();
    // After run() the parameters hold the outcome, with the row id under which the new firm was
    // saved.
    const bool isNew = params->resultButton == cDialogParams::Ok && params->editMode != cDialogParams::Edit;
    const wContentWindow *window = isNew ? wContentWindow::OpenFirma(params->rowID) : nullptr;
    // Ends here after a cancelled or ordinary edit, and when the window of the new firm didn't
    // open; the firm itself is stored by then.
    if (!window)
        return;
    const iQueryContext &firm = window->CreateQueryContext();
    ErrorList errors;
    const auto source = wAuswahlVorlage(firm, original).choose();
    if (source && !fillNewFirm(firm, *source, errors))
        Session::current().showErrors(errors);
    // saved() announced the firm before it was filled, so the windows have to read once more. This
    // also runs after an error.
    changedEverything(params->rowID);
}
