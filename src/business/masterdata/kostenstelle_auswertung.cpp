#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "core/numbers.h"

static Saldenbaum costCentreTree(const iQueryContext &context, ErrorList &errors,
                                 const Auswertungsfilter &filter)
{
    Saldenbaum tree(context, errors, filter, u"Name FROM KOSTENSTELLE"_s);
    for (const cKostenstelle &one : list<cKostenstelle>(context, errors, {.order = u"Name"_s}))
        tree.addTarget(one.GetRowID(), one.name, one.beschreibung);
    return tree;
}

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                             const Auswertungsfilter &filter)
{
    return costCentreTree(context, errors, filter).ofReceipts(u"b.Kostenstelle"_s);
}

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                             const Auswertungsfilter &filter)
{
    return costCentreTree(context, errors, filter)
        .ofReceipts({.first = u"b.Kostenstelle"_s,
                     .second = u"f.Kostenstelle"_s,
                     .columns = u"f._rowid, f.Art"_s,
                     .tables = u"BELEG b JOIN FAHRT f ON f._rowid = b.Source_id AND b.Source = 11"_s},
                    [](Dictionary &entry, const Statement &row) {
                        entry.set(u"FahrtID"_s, row.integer(8));
                        entry.set(u"Art"_s, int(row.integer(9)));
                    });
}

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungReise(const iQueryContext &context, ErrorList &errors,
                                                             const Auswertungsfilter &filter)
{
    QHash<RowId, QString> accounts;
    for (const cKonto &account : list<cKonto>(context, errors)) {
        accounts[account.GetRowID()] =
            mLookupAndFormat::FormatKontoNummer(account.nummer) + u"  "_s + account.bezeichnung;
    }
    const QString exported =
        filter.statusExport == Auswertungsfilter::NichtExportierte ? u" AND r.Status = 0"_s
        : filter.statusExport == Auswertungsfilter::NurExportierte ? u" AND r.Status = 1"_s
                                                                   : QString();
    const Buchungsquelle bookings{
        .first = u"b.Kostenstelle1"_s,
        .second = u"b.Kostenstelle2"_s,
        .columns = u"b.Konto_id, b.SummeSW, b.Text, b.Datum, r._rowid, r.ReiseNr, r.Art, r.Status"_s,
        .tables = u"BUCHUNGSLISTE b JOIN REISE r ON r.Reise_id = b.Reise_id AND r.Firma_id = b.Firma_id"_s +
                  exported,
        .order = u"(SELECT _rowid FROM KONTO WHERE _rowid = b.Konto_id), b.Datum"_s};
    return costCentreTree(context, errors, filter).of(bookings, [&](const Statement &row) {
        const double amount = roundHalfUp(row.number(3));
        Dictionary entry;
        if (amount != 0)
            entry = {{u"Typ"_s, 3},
                     {u"Text"_s, row.text(4)},
                     {u"Datum"_s, row.day(5)},
                     {u"BetragSW"_s, amount},
                     {u"ReiseID"_s, row.integer(6)},
                     {u"ReiseNr"_s, row.text(7)},
                     {u"Art"_s, int(row.integer(8))},
                     {u"Status"_s, int(row.integer(9))}};
        return std::pair{accounts.value(row.integer(2), u"Ohne Konto"_s), entry};
    });
}

std::optional<double> cKostenstelle::SaldoGetValueKoSt(const iQueryContext &context, ErrorList &errors,
                                                       const QString &name)
{
    // The receipts of trips count through the bookings.
    const QString receipts = u"SELECT TOTAL(SummeSW) FROM BELEG WHERE Firma_id = ?1 AND Kostenstelle = ?2 "
                             "AND Source <> 12 AND IFNULL(Reise_id, 0) = 0"_s;
    const QString bookings = u"SELECT TOTAL(SummeSW) FROM BUCHUNGSLISTE WHERE Firma_id = ?1 "
                             "AND (Kostenstelle1 = ?2 OR Kostenstelle2 = ?2)"_s;
    const Rows rows =
        context.GetDB().select(u"SELECT (%1) + (%2)"_s.arg(receipts, bookings), {context.GetFirmaID(), name});
    if (rows.ok())
        return rows.first().value(0).toDouble();
    context.GetDB().addError(errors);
    return {};
}
