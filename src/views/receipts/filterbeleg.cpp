#include "views/receipts/filterbeleg.h"

#include "business/firm/waehrung.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/steuersatz.h"
#include "content/textkriterien.h"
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

const Textkriterien<Belegsuche> &belegTexte()
{
    using B = Belegsuche;
    constexpr auto always = Criterion::Always, onRequest = Criterion::OnRequest;
    const QString is = u"ist"_s;
    static const Textkriterien<B> texts{{
        {u"BELEG_NUMMER"_s, u"Belegnummer"_s, u"belegNr"_s, always, &B::belegNr, u"BelegNr"_s},
        {u"BELEG_BELEGART"_s, u"Belegart"_s, u"belegart"_s, always, &B::belegart, u"Belegart"_s, belegarten,
         is},
        {u"BELEG_ZAHLUNGART"_s, u"Zahlungsart"_s, u"zahlungsart"_s, always, &B::zahlungsart, u"Zahlungsart"_s,
         cKonto::ZahlungsartGetMenuList, is},
        {u"BUCHUNG_STEUERSATZ"_s, u"Steuersatz"_s, u"steuerSatz"_s, onRequest, &B::steuerSatz,
         u"Steuersatz"_s, cSteuerSatz::GetMenuList, is},
        {u"BELEG_WAEHRUNG"_s, u"Währung"_s, u"waehrung"_s, onRequest, &B::waehrung, u"Währung"_s, waehrungen,
         is},
        {u"BELEG_KOSTENSTELLE"_s, u"Kostenstelle"_s, u"koSt"_s, onRequest, &B::koSt, u"KoSt"_s,
         kostenstellen},
        {u"BELEG_NOTIZ"_s, u"Notiz"_s, u"bemerkung"_s, onRequest, &B::bemerkung, u"Notiz"_s},
    }};
    return texts;
}

QList<Criterion> belegKriterien(const iQueryContext &context)
{
    QList<Criterion> criteria{
        {u"LIMIT_AUSGABE"_s, u"Anzahl Tabellenzeilen"_s, Criterion::Always, editLimit()},
        {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Criterion::Always, editPeriod()},
        {u"BELEG_ART"_s, u"Art"_s, Criterion::Always, editChoice(u"art"_s, 0, cFilterBeleg::GetArtAuswahl)},
        {u"BELEG_BETRAG"_s, u"Betrag (brutto)"_s, Criterion::OnRequest,
         editAmounts(u"betragVon"_s, u"betragBis"_s)},
    };
    belegTexte().addTo(criteria, context);
    return criteria;
}

} // namespace

cFilterBeleg::cFilterBeleg(const iQueryContext &context) : cFilter(context, belegKriterien(context)) {}

cMenuList cFilterBeleg::GetArtAuswahl()
{
    return {{u"Alle"_s, u"0"_s},
            {u"Kostenbelege"_s, u"1"_s},
            {u"Fahrtenbelege"_s, u"2"_s},
            {u"Reisebelege"_s, u"3"_s}};
}

Belegsuche cFilterBeleg::search() const
{
    const DaySpan days = GetPeriod().tage; // of all years only the first day
    Belegsuche search{.art = number(u"art"_s), .von = days.von, .bis = days.bis};
    belegTexte().read(*this, search);
    search.betragVon = GetValue4Tag(u"betragVon"_s).toDouble() * 100;
    search.betragBis = GetValue4Tag(u"betragBis"_s).toDouble() * 100;
    return search;
}

QString cFilterBeleg::GetFilterText() const
{
    QStringList parts{cFilter::GetFilterText()};
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + GetArtAuswahl().Name4Tag(QString::number(art));
    belegTexte().describe(*this, parts);
    const auto amount = [this](const QString &value) {
        return mLookupAndFormat::FormatBetrag(GetValue4Tag(value).toDouble(), mLookupAndFormat::ZeichenVorn);
    };
    const QString von = amount(u"betragVon"_s), bis = amount(u"betragBis"_s);
    if (const Belegsuche now = search(); now.betragVon != 0 || now.betragBis != 0)
        parts << u"Betrag: "_s + (von == bis ? von : von + u" - "_s + bis);
    return parts.join(u" / "_s);
}
