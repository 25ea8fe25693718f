#include "records/belegart.h"
#include "records/konto.h"
#include "records/kostenstelle.h"

namespace {

QString withDescription(const cKostenstelle &costCentre)
{
    return costCentre.beschreibung.isEmpty() ? costCentre.name
                                             : u"%1 (%2)"_s.arg(costCentre.name, costCentre.beschreibung);
}

// Cost centres, below them groups in the order in which they come, below them the entries.
class KostenstellenBaum {
public:
    KostenstellenBaum(const iQueryContext &context, ErrorList &errors, const QStringList &chosen)
    {
        for (const cKostenstelle &costCentre : list<cKostenstelle>(context, errors, {.order = u"Name"_s})) {
            if (chosen.contains(costCentre.name, Qt::CaseInsensitive))
                m_nodes[costCentre.name.toCaseFolded()] = &append(*m_root, 1, withDescription(costCentre));
        }
    }

    // Those of an entry's cost centres that were chosen, each once.
    QStringList chosen(const QString &first, const QString &second = {}) const
    {
        QStringList result;
        for (const QString &name : {first.toCaseFolded(), second.toCaseFolded()}) {
            if (m_nodes.contains(name) && !result.contains(name))
                result << name;
        }
        return result;
    }

    // An entry without data counts, but does not show.
    void add(const QString &costCentre, const QString &group, double amount, const Dictionary &data)
    {
        cTreeList *const parent = m_nodes[costCentre];
        cTreeList *&node = m_nodes[costCentre + u'\n' + group.toCaseFolded()];
        if (!node)
            node = &append(*parent, 2, group);
        if (!data.isEmpty())
            node->AppendChild().itemData = data;
        for (cTreeList *sum : {parent, node})
            sum->itemData.set(u"Saldo"_s, sum->itemData.value(u"Saldo"_s).toDouble() + amount);
    }

    std::unique_ptr<cTreeList> take()
    {
        for (int i = m_root->count() - 1; i >= 0; --i) {
            if (!m_root->GetChildAt(i).HasChildren())
                m_root->RemoveChildAt(i);
        }
        return std::move(m_root);
    }

private:
    static cTreeList &append(cTreeList &parent, int level, const QString &text)
    {
        cTreeList &node = parent.AppendChild(text);
        node.itemData = {{u"Typ"_s, level}, {u"Text"_s, text}, {u"Saldo"_s, 0.0}};
        return node;
    }

    std::unique_ptr<cTreeList> m_root = std::make_unique<cTreeList>();
    QHash<QString, cTreeList *> m_nodes; // by cost centre, and by cost centre and group
};

// The names under which receipts are shown.
class Belegnamen {
public:
    Belegnamen(const iQueryContext &context, ErrorList &errors) : m_country(rules(context).belegarten)
    {
        for (const cKonto &account : list<cKonto>(context, errors))
            m_groups[account.bezeichnung.toCaseFolded()] = account.art;
    }
    QString of(const QString &belegart, int art) const
    {
        return BelegGetName(belegart, m_groups.value(belegart.toCaseFolded()), art, m_country);
    }

private:
    Country m_country;
    QHash<QString, int> m_groups;
};

QString withNumber(const QString &name, const QString &receiptNumber)
{
    return receiptNumber.isEmpty() ? name : u"%1, BelegNr. %2"_s.arg(name, receiptNumber);
}

// The rows of the firm and the filter's period. "b" is the table with the firm and the day.
Statement selectEntries(const iQueryContext &context, const QString &sql, const Kostenstellenfilter &filter,
                        const QString &order)
{
    const bool always = !filter.von.isValid() || !filter.bis.isValid();
    Statement rows = context.GetDB().prepare(sql + u" AND b.Firma_id = ?"_s +
                                             (always ? QString() : u" AND b.Datum BETWEEN ? AND ?"_s) +
                                             u" ORDER BY "_s + order);
    if (rows.ok()) {
        rows.bind(1, context.GetFirmaID());
        if (!always) {
            rows.bind(2, filter.von);
            rows.bind(3, filter.bis);
        }
    }
    return rows;
}

// Receipts by the name of their type. The rest of the select begins with a second cost centre; what "own"
// reads stands from column 8 on.
std::unique_ptr<cTreeList> receiptTree(const iQueryContext &context, ErrorList &errors,
                                       const Kostenstellenfilter &filter, const QString &more,
                                       Dictionary (*own)(const Statement &row))
{
    KostenstellenBaum tree(context, errors, filter.auswahl);
    const Belegnamen names(context, errors);
    Statement row = selectEntries(context,
                                  u"SELECT b.Kostenstelle, b.Text, b.Beleg_Art, b.BelegNr, b.Datum, "
                                  "b.SummeSW, b.Steuersatz, "_s +
                                      more,
                                  filter, u"b.Datum, b.BelegNr"_s);
    while (row.next()) {
        for (const QString &costCentre : tree.chosen(row.text(0), row.text(7))) {
            const QString name = names.of(row.text(1), int(row.integer(2)));
            const double amount = row.number(5);
            Dictionary entry = own(row);
            entry.set(u"Typ"_s, 3);
            entry.set(u"Text"_s, withNumber(name, row.text(3)));
            entry.set(u"Datum"_s, row.day(4));
            entry.set(u"BetragSW"_s, amount);
            entry.set(u"Steuer"_s, row.text(6));
            tree.add(costCentre, name, amount, entry);
        }
    }
    if (!row.ok())
        context.GetDB().addError(errors);
    return tree.take();
}

} // namespace

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                             const Kostenstellenfilter &filter)
{
    return receiptTree(context, errors, filter, u"'', b._rowid, b.Source, b.Reise_id FROM BELEG b WHERE 1"_s,
                       [](const Statement &row) -> Dictionary {
                           return {{u"BelegRowID"_s, row.integer(8)},
                                   {u"Art"_s, BelegGetArt(int(row.integer(9)), row.integer(10))}};
                       });
}

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                             const Kostenstellenfilter &filter)
{
    return receiptTree(context, errors, filter,
                       u"f.Kostenstelle, f._rowid, f.DatumVon, f.Art FROM BELEG b "
                       "JOIN FAHRT f ON f._rowid = b.Source_id WHERE b.Source = 11"_s,
                       [](const Statement &row) -> Dictionary {
                           return {{u"FahrtID"_s, row.integer(8)},
                                   {u"FaDatumVon"_s, row.moment(9)},
                                   {u"Art"_s, int(row.integer(10))}};
                       });
}

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungReise(const iQueryContext &context, ErrorList &errors,
                                                             const Kostenstellenfilter &filter)
{
    KostenstellenBaum tree(context, errors, filter.auswahl);
    QHash<RowId, QString> accounts;
    for (const cKonto &account : list<cKonto>(context, errors)) {
        accounts[account.GetRowID()] =
            mLookupAndFormat::FormatKontoNummer(account.nummer) + u"  "_s + account.bezeichnung;
    }
    const QString exported =
        filter.statusExport == Kostenstellenfilter::NichtExportierte ? u" AND r.Status = 0"_s
        : filter.statusExport == Kostenstellenfilter::NurExportierte ? u" AND r.Status = 1"_s
                                                                     : QString();
    Statement row = selectEntries(
        context,
        u"SELECT b.Kostenstelle1, b.Kostenstelle2, b.Konto_id, b.SummeSW, b.Text, b.Datum, b.Reise_id, "
        "r.ReiseNr, r.Art, r.Status, r.DatumVon FROM BUCHUNGSLISTE b "
        "JOIN REISE r ON r.Reise_id = b.Reise_id AND r.Firma_id = b.Firma_id WHERE 1"_s +
            exported,
        filter, u"b.Konto_id, b.Datum"_s);
    while (row.next()) {
        for (const QString &costCentre : tree.chosen(row.text(0), row.text(1))) {
            const double amount = row.number(3);
            Dictionary entry;
            if (amount != 0) {
                entry = {{u"Typ"_s, 3},
                         {u"ReiseNr"_s, row.text(7)},
                         {u"Text"_s, row.text(4)},
                         {u"Art"_s, int(row.integer(8))},
                         {u"Status"_s, int(row.integer(9))},
                         {u"BuDatum"_s, row.day(5)},
                         {u"ReDatumVon"_s, row.moment(10)},
                         {u"ReiseID"_s, row.integer(6)},
                         {u"BetragSW"_s, amount}};
            }
            tree.add(costCentre, accounts.value(row.integer(2), u"Ohne Konto"_s), amount, entry);
        }
    }
    if (!row.ok())
        context.GetDB().addError(errors);
    return tree.take();
}

double cKostenstelle::SaldoGetValueKoSt(const iQueryContext &context, const QString &name)
{
    // The receipts of trips count through the bookings.
    const QString receipts = u"SELECT TOTAL(SummeSW) FROM BELEG WHERE Firma_id = ?1 AND Kostenstelle = ?2 "
                             "AND Source <> 12 AND IFNULL(Reise_id, 0) = 0"_s;
    const QString bookings = u"SELECT TOTAL(SummeSW) FROM BUCHUNGSLISTE WHERE Firma_id = ?1 "
                             "AND (Kostenstelle1 = ?2 OR Kostenstelle2 = ?2)"_s;
    const Rows rows =
        context.GetDB().select(u"SELECT (%1) + (%2)"_s.arg(receipts, bookings), {context.GetFirmaID(), name});
    return rows.isEmpty() ? 0 : rows.first().value(0).toDouble();
}
