#include "views/receipts/filterbeleg.h"

#include "business/firm/waehrung.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/steuersatz.h"
#include "core/amounts.h"

namespace {

cMenuList belegarten(const iQueryContext &context, ErrorList &errors)
{
    return cKonto::BelegartGetMenuList(context, errors, {.gruppen = cKonto::GetKontoArt(0), .alle = true});
}

cMenuList waehrungen(const iQueryContext &context, ErrorList &errors)
{
    return menu(context, errors, tableOf<cWaehrung>(context), u"ISOCode"_s);
}

cMenuList kostenstellen(const iQueryContext &context, ErrorList &errors)
{
    return menu<cKostenstelle>(context, errors);
}

const QString is = u"ist"_s;

} // namespace

cFilterBeleg::cFilterBeleg(const iQueryContext &context)
    : cFilter(
          context,
          {{u"LIMIT_AUSGABE"_s, u"Anzahl Tabellenzeilen"_s, Always, editLimit()},
           {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
           {u"BELEG_ART"_s, u"Art"_s, Always, editChoice(u"art"_s, 0, cBeleg::GetArtAuswahl)},
           {u"BELEG_BETRAG"_s, u"Betrag (brutto)"_s, OnRequest, editAmounts(u"betragVon"_s, u"betragBis"_s)}},
          {{u"BELEG_NUMMER"_s, u"Belegnummer"_s, u"belegNr"_s, Always, u"BelegNr"_s},
           {u"BELEG_BELEGART"_s, u"Belegart"_s, u"belegart"_s, Always, u"Belegart"_s, belegarten, is},
           {u"BELEG_ZAHLUNGART"_s, u"Zahlungsart"_s, u"zahlungsart"_s, Always, u"Zahlungsart"_s,
            cKonto::ZahlungsartGetMenuList, is},
           {u"BUCHUNG_STEUERSATZ"_s, u"Steuersatz"_s, u"steuerSatz"_s, OnRequest, u"Steuersatz"_s,
            cSteuerSatz::GetMenuList, is},
           {u"BELEG_WAEHRUNG"_s, u"Währung"_s, u"waehrung"_s, OnRequest, u"Währung"_s, waehrungen, is},
           {u"BELEG_KOSTENSTELLE"_s, u"Kostenstelle"_s, u"koSt"_s, OnRequest, u"KoSt"_s, kostenstellen},
           {u"BELEG_NOTIZ"_s, u"Notiz"_s, u"bemerkung"_s, OnRequest, u"Notiz"_s}})
{
}

QString cFilterBeleg::GetFilterText() const
{
    QStringList parts{cFilter::GetFilterText()};
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + cBeleg::GetArtAuswahl().Name4Tag(QString::number(art));
    QStringList texts = enteredTexts();
    const double von = amount(u"betragVon"_s), bis = amount(u"betragBis"_s);
    const auto shown = [](double value) {
        return mLookupAndFormat::FormatBetrag(value, mLookupAndFormat::ZeichenVorn);
    };
    const qsizetype after = !text(u"koSt"_s).isEmpty() + !text(u"bemerkung"_s).isEmpty();
    if (von != 0 || bis != 0)
        texts.insert(texts.size() - after,
                     u"Betrag: "_s + (von == bis ? shown(von) : shown(von) + u" - "_s + shown(bis)));
    return (parts + texts).join(u" / "_s);
}
