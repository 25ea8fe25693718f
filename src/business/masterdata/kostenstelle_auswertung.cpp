#include "business/masterdata/kostenstelle.h"

#include "business/masterdata/konto.h"
#include "persistence/named.h"
#include "rules/belegarten.h"

#include <QSet>

namespace {

QString withDescription(const cKostenstelle &costCentre)
{
    return costCentre.beschreibung.isEmpty() ? costCentre.name
                                             : u"%1 (%2)"_s.arg(costCentre.name, costCentre.beschreibung);
}

// Where the entries come from. "b" is the table with their firm and day; two columns name cost centres.
struct Buchungsquelle {
    QString first, second, columns, tables, order;
};

// The chosen cost centres, below them groups in the order in which they come, below them the entries.
class KostenstellenBaum {
public:
    KostenstellenBaum(const iQueryContext &context, ErrorList &errors, const QStringList &chosen)
    {
        QSet<QString> names;
        for (const QString &name : chosen)
            names << name.toCaseFolded();
        for (const cKostenstelle &costCentre : list<cKostenstelle>(context, errors, {.order = u"Name"_s})) {
            if (!names.contains(costCentre.name.toCaseFolded()))
                continue;
            m_nodes.push_back(newNode(1, withDescription(costCentre)));
            m_costCentres.try_emplace(nameKey(costCentre.name), Branch{m_nodes.back().get()});
            m_ids << QString::number(costCentre.GetRowID());
        }
    }

    // What is charged to them in the filter's period. The source's columns stand from column 2 on, behind its
    // cost centres.
    Statement select(const iQueryContext &context, const Kostenstellenfilter &filter,
                     const Buchungsquelle &source) const
    {
        const bool always = !filter.von.isValid() || !filter.bis.isValid();
        const QString chosen =
            u"(SELECT Name FROM KOSTENSTELLE WHERE _rowid IN (%1))"_s.arg(m_ids.join(u','));
        // With "+", as an index for the firm or the order would lead to the rows one by one.
        Statement rows = context.GetDB().prepare(
            u"SELECT "_s + QStringList{source.first, source.second, source.columns}.join(u", "_s) +
            u" FROM "_s + source.tables +
            u" WHERE +b.Firma_id = ? AND (%1 IN %3 OR %2 IN %3)"_s.arg(source.first, source.second, chosen) +
            (always ? QString() : u" AND b.Datum BETWEEN ? AND ?"_s) + u" ORDER BY +"_s + source.order);
        if (rows.ok()) {
            rows.bind(1, context.GetFirmaID());
            if (!always) {
                rows.bind(2, filter.von);
                rows.bind(3, filter.bis);
            }
        }
        return rows;
    }

    // Once for each of its cost centres. An entry without data counts, but does not show.
    void add(const Statement &row, const QString &group, double amount, const Dictionary &data)
    {
        Branch *const first = costCentreOf(row.text(0)), *const second = costCentreOf(row.text(1));
        if (first)
            add(*first, group, amount, data);
        if (second && second != first)
            add(*second, group, amount, data);
    }

    std::unique_ptr<cTreeList> take()
    {
        for (const auto &[name, costCentre] : m_costCentres) {
            costCentre.node->itemData.set(u"Saldo"_s, costCentre.saldo);
            for (const Branch &group : costCentre.groups)
                group.node->itemData.set(u"Saldo"_s, group.saldo);
        }
        auto root = std::make_unique<cTreeList>();
        for (const auto &node : m_nodes) {
            if (node->HasChildren())
                root->AppendChild(node);
        }
        return root;
    }

private:
    struct Branch {
        cTreeList *node = nullptr;
        double saldo = 0;
        QHash<QString, Branch> groups = {};
    };

    static std::shared_ptr<cTreeList> newNode(int level, const QString &text)
    {
        auto node = std::make_shared<cTreeList>(text);
        node->itemData = {{u"Typ"_s, level}, {u"Text"_s, text}};
        return node;
    }

    Branch *costCentreOf(const QString &name) // nothing unless it was chosen
    {
        const auto found = name.isEmpty() ? m_costCentres.end() : m_costCentres.find(nameKey(name));
        return found == m_costCentres.end() ? nullptr : &found->second;
    }

    static void add(Branch &costCentre, const QString &text, double amount, const Dictionary &data)
    {
        Branch &group = costCentre.groups[text.toCaseFolded()];
        if (!group.node)
            group.node = &costCentre.node->AppendChild(newNode(2, text));
        if (!data.isEmpty())
            group.node->AppendChild().itemData = data;
        costCentre.saldo += amount;
        group.saldo += amount;
    }

    cTreeList::Children m_nodes; // of the cost centres, by name
    QStringList m_ids;
    std::unordered_map<QByteArray, Branch> m_costCentres; // see nameKey()
};

// The names under which receipts are shown.
class Belegnamen {
public:
    Belegnamen(const iQueryContext &context, ErrorList &errors) : m_accounts(ofFirm<Konten>(context, errors))
    {
    }
    QString of(const QString &belegart, int art)
    {
        QString &name = m_names[{belegart, art}];
        if (name.isNull() && m_accounts)
            name = m_accounts->BelegGetName(belegart, art);
        return name;
    }

private:
    std::shared_ptr<const Konten> m_accounts;
    QHash<std::pair<QString, int>, QString> m_names;
};

// Receipts by the name of their type. What "own" reads stands from column 8 on.
std::unique_ptr<cTreeList> receiptTree(const iQueryContext &context, ErrorList &errors,
                                       const Kostenstellenfilter &filter, Buchungsquelle source,
                                       void (*own)(Dictionary &entry, const Statement &row))
{
    KostenstellenBaum tree(context, errors, filter.auswahl);
    Belegnamen names(context, errors);
    source.columns.prepend(u"b.Text, b.Beleg_Art, b.BelegNr, b.Datum, b.SummeSW, b.Steuersatz, "_s);
    Statement row = tree.select(context, filter, source);
    while (row.next()) {
        const QString name = names.of(row.text(2), int(row.integer(3)));
        const QString number = row.text(4);
        const double amount = row.number(6);
        Dictionary entry{{u"Typ"_s, 3},
                         {u"Text"_s, number.isEmpty() ? name : name + u", BelegNr. "_s + number},
                         {u"Datum"_s, row.day(5)},
                         {u"BetragSW"_s, amount},
                         {u"Steuer"_s, row.text(7)}};
        own(entry, row);
        tree.add(row, name, amount, entry);
    }
    if (!row.ok())
        context.GetDB().addError(errors);
    return tree.take();
}

} // namespace

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                             const Kostenstellenfilter &filter)
{
    return receiptTree(context, errors, filter,
                       {.first = u"b.Kostenstelle"_s,
                        .second = u"NULL"_s,
                        .columns = u"b._rowid, b.Source, b.Reise_id"_s,
                        .tables = u"BELEG b"_s,
                        .order = u"b.Datum, b.BelegNr"_s},
                       [](Dictionary &entry, const Statement &row) {
                           entry.set(u"BelegRowID"_s, row.integer(8));
                           entry.set(u"Art"_s, BelegGetArt(int(row.integer(9)), row.integer(10)));
                       });
}

std::unique_ptr<cTreeList> cKostenstelle::GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                             const Kostenstellenfilter &filter)
{
    return receiptTree(context, errors, filter,
                       {.first = u"b.Kostenstelle"_s,
                        .second = u"f.Kostenstelle"_s,
                        .columns = u"f._rowid, f.DatumVon, f.Art"_s,
                        .tables = u"BELEG b JOIN FAHRT f ON f._rowid = b.Source_id AND b.Source = 11"_s,
                        .order = u"b.Datum, b.BelegNr"_s},
                       [](Dictionary &entry, const Statement &row) {
                           entry.set(u"FahrtID"_s, row.integer(8));
                           entry.set(u"FaDatumVon"_s, row.moment(9));
                           entry.set(u"Art"_s, int(row.integer(10)));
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
    Statement row = tree.select(
        context, filter,
        {.first = u"b.Kostenstelle1"_s,
         .second = u"b.Kostenstelle2"_s,
         .columns =
             u"b.Konto_id, b.SummeSW, b.Text, b.Datum, b.Reise_id, r.ReiseNr, r.Art, r.Status, r.DatumVon"_s,
         .tables = u"BUCHUNGSLISTE b JOIN REISE r ON r.Reise_id = b.Reise_id AND r.Firma_id = b.Firma_id"_s +
                   exported,
         .order = u"b.Konto_id, b.Datum"_s});
    while (row.next()) {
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
        tree.add(row, accounts.value(row.integer(2), u"Ohne Konto"_s), amount, entry);
    }
    if (!row.ok())
        context.GetDB().addError(errors);
    return tree.take();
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
