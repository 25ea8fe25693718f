#include "views/receipts/filterbeleg.h"

#include "business/firm/waehrung.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/steuersatz.h"
#include "core/amounts.h"

namespace {

// What a receipt must contain, or be.
struct Belegkriterium {
    QString tag, caption, wert;
    Criterion::Shown shown;
    QString Belegsuche::*member;
    QString beschreibung; // with the value
    cMenuList (*choices)(const iQueryContext &context, ErrorList &errors) = nullptr;
};

const std::vector<Belegkriterium> &belegKriterien()
{
    using B = Belegsuche;
    constexpr auto always = Criterion::Always, onRequest = Criterion::OnRequest;
    const auto types = [](const iQueryContext &context, ErrorList &errors) {
        return cKonto::BelegartGetMenuList(context, errors,
                                           {.gruppen = cKonto::GetKontoArt(0), .alle = true});
    };
    const auto currencies = [](const iQueryContext &context, ErrorList &errors) {
        return menu(context, errors, tableOf<cWaehrung>(context), u"ISOCode"_s);
    };
    const auto centres = [](const iQueryContext &context, ErrorList &errors) {
        return menu<cKostenstelle>(context, errors);
    };
    static const std::vector<Belegkriterium> criteria{
        {u"BELEG_NUMMER"_s, u"Belegnummer"_s, u"belegNr"_s, always, &B::belegNr, u"BelegNr enthält: '%1'"_s},
        {u"BELEG_BELEGART"_s, u"Belegart"_s, u"belegart"_s, always, &B::belegart, u"Belegart ist: '%1'"_s,
         types},
        {u"BELEG_ZAHLUNGART"_s, u"Zahlungsart"_s, u"zahlungsart"_s, always, &B::zahlungsart,
         u"Zahlungsart ist: '%1'"_s, cKonto::ZahlungsartGetMenuList},
        {u"BUCHUNG_STEUERSATZ"_s, u"Steuersatz"_s, u"steuerSatz"_s, onRequest, &B::steuerSatz,
         u"Steuersatz ist: '%1'"_s, cSteuerSatz::GetMenuList},
        {u"BELEG_WAEHRUNG"_s, u"Währung"_s, u"waehrung"_s, onRequest, &B::waehrung, u"Währung ist: '%1'"_s,
         currencies},
        {u"BELEG_KOSTENSTELLE"_s, u"Kostenstelle"_s, u"koSt"_s, onRequest, &B::koSt, u"KoSt enthält: '%1'"_s,
         centres},
        {u"BELEG_NOTIZ"_s, u"Notiz"_s, u"bemerkung"_s, onRequest, &B::bemerkung, u"Notiz enthält: '%1'"_s},
    };
    return criteria;
}

QList<Criterion> filterKriterien(const iQueryContext &context)
{
    QList<Criterion> criteria{
        {u"LIMIT_AUSGABE"_s, u"Anzahl Tabellenzeilen"_s, Criterion::Always, editLimit()},
        {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Criterion::Always, editPeriod()},
        {u"BELEG_ART"_s, u"Art"_s, Criterion::Always, editChoice(u"art"_s, 0, cFilterBeleg::GetArtAuswahl)},
    };
    for (const Belegkriterium &one : belegKriterien()) {
        const auto choices = [context, &one] {
            ErrorList errors; // the page tells of them when it loads its list
            return one.choices(context, errors);
        };
        criteria << Criterion{one.tag, one.caption, one.shown,
                              one.choices ? editSuggested(one.wert, choices) : editText(one.wert)};
    }
    criteria << Criterion{u"BELEG_BETRAG"_s, u"Betrag (brutto)"_s, Criterion::OnRequest,
                          editAmounts(u"betragVon"_s, u"betragBis"_s)};
    return criteria;
}

} // namespace

cFilterBeleg::cFilterBeleg(const iQueryContext &context) : cFilter(context, filterKriterien(context)) {}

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
    for (const Belegkriterium &one : belegKriterien())
        search.*one.member = text(one.wert);
    search.betragVon = GetValue4Tag(u"betragVon"_s).toDouble() * 100;
    search.betragBis = GetValue4Tag(u"betragBis"_s).toDouble() * 100;
    return search;
}

QString cFilterBeleg::GetFilterText() const
{
    QStringList parts{cFilter::GetFilterText()};
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + GetArtAuswahl().Name4Tag(QString::number(art));
    for (const Belegkriterium &one : belegKriterien())
        if (const QString value = text(one.wert); !value.isEmpty())
            parts << one.beschreibung.arg(value);
    const auto amount = [this](const QString &value) {
        return mLookupAndFormat::FormatBetrag(GetValue4Tag(value).toDouble(), mLookupAndFormat::ZeichenVorn);
    };
    const QString von = amount(u"betragVon"_s), bis = amount(u"betragBis"_s);
    if (const Belegsuche now = search(); now.betragVon != 0 || now.betragBis != 0)
        parts << u"Betrag: "_s + (von == bis ? von : von + u" - "_s + bis);
    return parts.join(u" / "_s);
}
