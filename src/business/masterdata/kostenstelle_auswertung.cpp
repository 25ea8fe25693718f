/*
 * Evaluates what is charged to cost centres, as trees of entries or as one balance. Each
 * evaluation describes its bookings in a Buchungsquelle: the tables, one or two columns with the
 * cost centre, and how a row fills an entry. costCentreTree then adds them up for the chosen cost
 * centres. The balance asks the database directly and builds no tree.
 */
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"

static std::unique_ptr<Saldenbaum> costCentreTree(const iQueryContext &context, ErrorList &errors,
                                                  const Auswertungsfilter &filter,
                                                  const Buchungsquelle &source)
{
    auto tree = std::make_unique<Saldenbaum>(context, filter, u"Name FROM KOSTENSTELLE"_s);
    // The cost centres have to be in the tree before addUp gets the source.
    for (const cKostenstelle &one : list<cKostenstelle>(context, errors, {.order = u"Name"_s}))
        tree->addChosen(one.GetRowID(), one.name, one.beschreibung);
    tree->addUp(source, errors);
    return tree;
}

std::unique_ptr<Saldenbaum> cKostenstelle::GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                              const Auswertungsfilter &filter)
{
    return costCentreTree(context, errors, filter, belegquelle(context, errors, u"b.Kostenstelle"_s));
}

std::unique_ptr<Saldenbaum> cKostenstelle::GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                              const Auswertungsfilter &filter)
{
    // Starts from the plain receipt source and widens it: the journey's cost centre becomes the
    // second column, and its row and kind are appended to the columns.
    Buchungsquelle receipts = belegquelle(context, errors, u"b.Kostenstelle"_s);
    receipts.second = u"f.Kostenstelle"_s;
    receipts.tables = fahrtbelege;
    receipts.columns += u", f._rowid, f.Art"_s;
    // The capture copies the former reader before the assignment replaces it, so the receipt's own
    // fields are still filled first. 10 and 11 are the appended columns; a column more in
    // belegquelle would shift them.
    receipts.read = [receipt = receipts.read](Saldenzeile &entry, const Statement &row) {
        receipt(entry, row);
        entry.herkunft = row.integer(10);
        entry.art = int(row.integer(11));
    };
    return costCentreTree(context, errors, filter, receipts);
}

std::unique_ptr<Saldenbaum> cKostenstelle::GetAuswertungReise(const iQueryContext &context, ErrorList &errors,
                                                              const Auswertungsfilter &filter)
{
    // Read once in advance, so that naming a group needs no query for each row. An account 42
    // appears as "0042" with its name behind it when numbers have 4 digits.
    QHash<RowId, QString> accounts;
    for (const cKonto &account : list<cKonto>(context, errors)) {
        accounts[account.GetRowID()] =
            mLookupAndFormat::FormatKontoNummer(account.nummer) + u"  "_s + account.bezeichnung;
    }
    const QString exported =
        filter.statusExport == Auswertungsfilter::NichtExportierte ? u" AND r.Status = 0"_s
        : filter.statusExport == Auswertungsfilter::NurExportierte ? u" AND r.Status = 1"_s
                                                                   : QString();
    // Amounts are in hundredths, so the limit drops whatever rounds to nothing: 0.4 goes, -0.5
    // stays. A booking whose account doesn't exist sorts under NULL and is labelled "Ohne Konto".
    const Buchungsquelle bookings{
        .tables = u"BUCHUNGSLISTE b JOIN REISE r ON r.Reise_id = b.Reise_id AND r.Firma_id = b.Firma_id"_s,
        .first = u"b.Kostenstelle1"_s,
        .second = u"b.Kostenstelle2"_s,
        .only = {.where = u"ABS(b.SummeSW) >= 0.5"_s + exported},
        .groups = {u"b.Konto_id"_s},
        .group = [=](const Statement &row) { return accounts.value(row.integer(4), u"Ohne Konto"_s); },
        .groupOrder = u"(SELECT _rowid FROM KONTO WHERE _rowid = b.Konto_id)"_s,
        .columns = u"b.Text, r._rowid, r.ReiseNr, r.Art, r.Status"_s,
        .read =
            [](Saldenzeile &entry, const Statement &row) {
                // The positions 3 to 7 follow the order of .columns above; change both together.
                entry.itemText = row.text(3);
                entry.herkunft = row.integer(4);
                entry.reiseNr = row.text(5);
                entry.art = int(row.integer(6));
                entry.status = int(row.integer(7));
            }};
    return costCentreTree(context, errors, filter, bookings);
}

std::optional<double> cKostenstelle::SaldoGetValueKoSt(const iQueryContext &context, ErrorList &errors,
                                                       const QString &name)
{
    // The receipts of trips count through the bookings.
    const QString receipts = u"SELECT TOTAL(SummeSW) FROM BELEG WHERE Firma_id = ?1 AND Kostenstelle = ?2 "
                             "AND Source <> 12 AND IFNULL(Reise_id, 0) = 0"_s;
    // The OR counts a booking once, even if it names the cost centre in both columns.
    const QString bookings = u"SELECT TOTAL(SummeSW) FROM BUCHUNGSLISTE WHERE Firma_id = ?1 "
                             "AND (Kostenstelle1 = ?2 OR Kostenstelle2 = ?2)"_s;
    // Firm and name are bound once and used in both parts through ?1 and ?2. TOTAL gives 0 where
    // SUM would give NULL and spoil the addition: receipts of 1250 without bookings make 1250.
    const Rows rows =
        context.GetDB().select(u"SELECT (%1) + (%2)"_s.arg(receipts, bookings), {context.GetFirmaID(), name});
    if (rows.ok())
        return rows.first().value(0).toDouble();
    // No value means that the query failed, unlike 0 for a cost centre without charges.
    context.GetDB().addError(errors);
    return {};
}
