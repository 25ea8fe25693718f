#include "views/evaluations/auswertungen.h"

#include "business/journeys/fahrt.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/zahlungsartkosten.h"
#include "business/trips/reise.h"
#include "content/belegansicht.h"
#include "content/listcells.h"
#include "views/evaluations/auswertung.h"

namespace {

// What they are filtered by: a period and names.

const QString auswahl = u"auswahl"_s;

Criterion zeitraum()
{
    return {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Criterion::Always, editPeriod()};
}
Criterion kostenstellen(const iQueryContext &context)
{
    return {u"MKOSTENSTELLEN_AUSWAHL"_s, u"Auswahl"_s, Criterion::Always,
            editKostenstellen(auswahl, context)};
}
const QString keineKostenstelle = u"Im Filter ist keine Kostenstelle ausgewählt."_s;

class cFilterReiseKostenstellen : public cFilter {
public:
    explicit cFilterReiseKostenstellen(const iQueryContext &context)
        : cFilter(context, {zeitraum(),
                            {u"MKOSTENSTELLEN_EXPORTSTATUS"_s, u"Exportstatus"_s, Always,
                             editChoice(u"statusExport"_s, 0, cFilterUtils::GetExportstatusAuswahl)},
                            kostenstellen(context)})
    {
    }
    QString GetFilterText() const override
    {
        return cFilter::GetFilterText() + u" / Status: "_s +
               cFilterUtils::GetExportstatusAuswahl().Name4Tag(text(u"statusExport"_s));
    }
};

template <auto evaluate>
std::unique_ptr<cTreeList> evaluated(const iQueryContext &context, ErrorList &errors, const cFilter &filter)
{
    const DaySpan days = filter.GetPeriod().tage;
    return evaluate(context, errors,
                    {.auswahl = filter.texts(auswahl),
                     .von = days.von,
                     .bis = days.bis,
                     .statusExport = filter.GetValue4Tag(u"statusExport"_s).toInt()});
}

// Columns

using Spalte = ListColumn<cTreeList>;

Spalte textColumn(const QString &name)
{
    return {.name = name,
            .width = u"1*"_s,
            .cell = [](const cTreeList &node) { return Cell(node.itemData.text(u"Text"_s)); },
            .maxWidth = 960,
            .minWidth = 160};
}

// A mark by a number that only entries have.
Spalte markOf(const QString &name, int width, const QString &key, const std::function<Cell(int)> &mark)
{
    return markColumn<cTreeList>(name, width, {}, [=](const cTreeList &node) {
        const QVariant number = node.itemData.value(key);
        return number.isValid() ? mark(number.toInt()) : Cell();
    });
}

Spalte dayColumn()
{
    return {u"Datum"_s, 80,
            [](const cTreeList &node) { return Cell(node.itemData.value(u"Datum"_s).toDate()); }};
}

Spalte plainColumn(const QString &name, const QString &key, Align alignment = Align::Left)
{
    return {.name = name,
            .width = 80,
            .cell = [=](const cTreeList &node) { return Cell(node.itemData.text(key)); },
            .alignment = alignment};
}

Spalte amountColumn()
{
    return {.name = u"Betrag"_s,
            .width = 90,
            .cell =
                [](const cTreeList &node) {
                    return Cell(
                        mLookupAndFormat::FormatBetrag(node.itemData.value(u"BetragSW"_s).toDouble() / 100,
                                                       mLookupAndFormat::ZeichenVorn, true));
                },
            .alignment = Align::Right};
}

// The balances of the second level stand further left.
Spalte balanceColumn()
{
    return {.name = u"Saldo"_s,
            .width = 130,
            .cell =
                [](const cTreeList &node) {
                    const QVariant saldo = node.itemData.value(u"Saldo"_s);
                    if (!saldo.isValid())
                        return Cell();
                    return Cell(mLookupAndFormat::FormatBetrag(saldo.toDouble() / 100) +
                                QString(node.itemData.value(u"Typ"_s) == 2 ? 9 : 0, u' '));
                },
            .alignment = Align::Right};
}

std::vector<Spalte> receiptColumns(const QString &levels, const Spalte &mark)
{
    return {textColumn(levels),
            mark,
            dayColumn(),
            amountColumn(),
            plainColumn(u"Steuersatz"_s, u"Steuer"_s, Align::Right),
            balanceColumn()};
}

// Forms

// The levels are what forms ask for: "KS_Konto" is true in the rows of the second one.
FormFields<Druckzeile> printedFields(const QStringList &levels)
{
    const auto number = [](const QString &key, double unit = 1) {
        return [=](const Druckzeile &row) { return row.node.itemData.value(key).toDouble() / unit; };
    };
    const auto text = [](const QString &key) {
        return [=](const Druckzeile &row) { return row.node.itemData.text(key); };
    };
    FormFields<Druckzeile> fields{
        {u"Text"_s, text(u"Text"_s)},
        {u"Art"_s, number(u"Art"_s)},
        {u"Status"_s, number(u"Status"_s)},
        {u"ReiseNr"_s, text(u"ReiseNr"_s)},
        {u"BetragSW"_s, number(u"BetragSW"_s, 100)},
        {u"Saldo"_s, number(u"Saldo"_s, 100)},
        {u"EbeneNr"_s, number(u"Typ"_s)},
        {u"FolgendeEbeneNr"_s, &Druckzeile::folgendeEbene},
        {u"Fett"_s, [](const Druckzeile &) { return false; }},
        {u"Datum"_s, [](const Druckzeile &row) { return row.node.itemData.value(u"Datum"_s).toDate(); }},
    };
    for (const QString &level : levels)
        fields.push_back({level, [typ = levels.indexOf(level) + 1](const Druckzeile &row) {
                              return row.node.itemData.value(u"Typ"_s) == typ;
                          }});
    return fields;
}

std::unique_ptr<cContentViewContainer> pageOf(const PageCall &call, Auswertung auswertung)
{
    for (FormField<Druckzeile> &field : auswertung.fields)
        field.name.prepend(auswertung.prefix);
    return std::make_unique<wAuswertung>(call, std::move(auswertung));
}

} // namespace

std::unique_ptr<cContentViewContainer> belegKostenstellen(const PageCall &call)
{
    const iQueryContext &context = call.context;
    return pageOf(call,
                  {.filter = std::make_unique<cFilter>(context, QList{zeitraum(), kostenstellen(context)}),
                   .ohneAuswahl = keineKostenstelle,
                   .tree = evaluated<cKostenstelle::GetAuswertungBeleg>,
                   .columns = receiptColumns(u"Kostenstelle / Konto / Text"_s,
                                             markOf(u"Art"_s, 32, u"Art"_s, herkunftCell)),
                   .shown = Content::Belege,
                   .idKey = u"BelegRowID"_s,
                   .druckname = u"Beleg-Kostenstellenauswertung"_s,
                   .forms = cFormularNT::BelegKostenstellenAuswertung,
                   .tabelle = u"BelegKostenstellen"_s,
                   .prefix = u"KS_"_s,
                   .fields = printedFields({u"Kostenstelle"_s, u"Konto"_s, u"Beleg"_s})});
}

std::unique_ptr<cContentViewContainer> belegZahlungsarten(const PageCall &call)
{
    const iQueryContext &context = call.context;
    return pageOf(call, {.filter = std::make_unique<cFilter>(
                             context, QList{zeitraum(),
                                            {u"MZAHLUNGSART_AUSWAHL"_s, u"Auswahl"_s, Criterion::Always,
                                             editZahlungsarten(auswahl, context)}}),
                         .ohneAuswahl = u"Im Filter ist keine Zahlungsart ausgewählt."_s,
                         .tree = evaluated<cZahlungsartKosten::GetListAuswertung>,
                         .columns = receiptColumns(u"Typ / Zahlungsart / Text"_s,
                                                   markOf(u"Art"_s, 32, u"Art"_s, herkunftCell)),
                         .shown = Content::Belege,
                         .idKey = u"BelegRowID"_s,
                         .druckname = u"Beleg-Zahlungsartenauswertung"_s,
                         .forms = cFormularNT::ZahlungsartAuswertung,
                         .tabelle = u"Zahlungsarten"_s,
                         .prefix = u"ZA_"_s,
                         .fields = printedFields({u"Gruppe"_s, u"Zahlungsart"_s, u"Beleg"_s})});
}

std::unique_ptr<cContentViewContainer> fahrtKostenstellen(const PageCall &call)
{
    const iQueryContext &context = call.context;
    const Spalte kind = markOf(u"Art"_s, 32, u"Art"_s, [](int art) {
        return Cell(cFahrt::GetIconFahrtArt(art), cFahrt::FahrtArtGetString(art));
    });
    return pageOf(call,
                  {.filter = std::make_unique<cFilter>(context, QList{zeitraum(), kostenstellen(context)}),
                   .ohneAuswahl = keineKostenstelle,
                   .tree = evaluated<cKostenstelle::GetAuswertungFahrt>,
                   .columns = receiptColumns(u"Kostenstelle / Konto / Text"_s, kind),
                   .shown = Content::Fahrten,
                   .idKey = u"FahrtID"_s,
                   .druckname = u"Fahrt-Kostenstellenauswertung"_s,
                   .forms = cFormularNT::FahrtKostenstellenAuswertung,
                   .tabelle = u"FahrtKostenstellen"_s,
                   .prefix = u"KS_"_s,
                   .fields = printedFields({u"Kostenstelle"_s, u"Konto"_s, u"Beleg"_s})});
}

std::unique_ptr<cContentViewContainer> reiseKostenstellen(const PageCall &call)
{
    const Spalte kind = markOf(u"Art"_s, 32, u"Art"_s, [](int art) {
        return Cell(cReise::GetIconReiseArt(art), cReise::ArtGetString(art));
    });
    const Cell exported(icon(u"document-export"_s), u"Exportiert"_s);
    const Spalte status = markOf(u"S"_s, 24, u"Status"_s, [=](int status) {
        return status == cReise::Exportiert ? exported : Cell();
    });
    return pageOf(call,
                  {.filter = std::make_unique<cFilterReiseKostenstellen>(call.context),
                   .ohneAuswahl = keineKostenstelle,
                   .tree = evaluated<cKostenstelle::GetAuswertungReise>,
                   .columns = {textColumn(u"Kostenstelle / Konto / Text"_s), kind, status, dayColumn(),
                               plainColumn(u"ReiseNr"_s, u"ReiseNr"_s), amountColumn(), balanceColumn()},
                   .shown = Content::Reisen,
                   .idKey = u"ReiseID"_s,
                   .druckname = u"Reise-Kostenstellenauswertung"_s,
                   .forms = cFormularNT::ReiseKostenstellenAuswertung,
                   .tabelle = u"Kostenstellen"_s,
                   .prefix = u"KS_"_s,
                   .fields = printedFields({u"Kostenstelle"_s, u"Konto"_s, u"Buchung"_s})});
}
