#include "business/exchange/newfirm.h"

#include "business/exchange/takeover.h"
#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "business/firm/referenzkurse.h"
#include "business/firm/waehrung.h"
#include "business/masterdata/pauschalen.h"
#include "core/datetime.h"
#include "core/edition.h"
#include "core/progress.h"
#include "core/session.h"
#include "rules/rules.h"

namespace {

// Those at home that are missing or have no rate today: abroad a Swiss firm has none.
QStringList flatRatesWithoutAmount(const iQueryContext &firm, ErrorList &errors)
{
    QStringList names;
    const auto rates = ofFirm<Pauschalen>(firm, errors);
    for (const MenuRow &kind : cPauschale::ArtGetMenuList(firm)) {
        const int art = kind.tag.toInt();
        if (!rates || art == cPauschale::Ausland)
            continue;
        for (const MenuRow &type : cPauschale::GetMenuList(art, rules(firm).land)) {
            const cPauschale *rate = rates->GetObject(art, type.tag.toInt());
            if (!rate || !rate->GetPSatzFromDate(mDateTime::GetCurrentDate()))
                names << type.name;
        }
    }
    return names;
}

} // namespace

bool fillNewFirm(const iQueryContext &firm, const iQueryContext &source, ErrorList &errors)
{
    Areas areas;
    for (int area = 0; area <= int(Stammdaten::Bilder); ++area)
        areas.insert(Stammdaten(area), Existing::Keep);
    areas[Stammdaten::Vorgaben] = Existing::Replace; // nobody has chosen those of a new firm
    QStringList protocol;
    if (!takeOver(source, firm, areas, errors, protocol, WhenStopped::TakeBack))
        return false;
    // Exchange rates change daily, so none are delivered.
    runWithProgress({.title = u"Aktuelle Kurse laden..."_s, .canStop = false}, [&](Progress &) {
        ErrorList offline; // then they remain for the firm to enter
        if (const auto rates = mReferenzkurse::Latest(offline))
            cWaehrung::UpdateRates(firm, *rates, true, offline);
    });

    const QString reason = whyNoFlatRates(source, firm);
    const QStringList missing = flatRatesWithoutAmount(firm, errors);
    if (!reason.isEmpty())
        Session::current().showAlert(u"Die Pauschalen wurden nicht übernommen."_s, reason);
    else if (!missing.isEmpty())
        Session::current().showAlert(
            u"Für einige Pauschalen ist noch kein aktueller Satz bekannt."_s,
            u"Bitte tragen Sie ihn unter Stammdaten, Pauschalen ein, sonst wird mit "
            "0 gerechnet: %1. Was dort noch nicht steht, bietet 'Neu...' an."_s.arg(missing.join(u", "_s)));
    return true;
}
