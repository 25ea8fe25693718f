#include "business/masterdata/saldenbaum.h"

#include "business/masterdata/konto.h"
#include "core/numbers.h"
#include "persistence/named.h"

namespace {

// The same in the next tree, where a node may stand elsewhere.
template <class Name>
RowId idBelow(const cTreeList &parent, const Name &name)
{
    return RowId(qHashMulti(size_t(parent.itemID), name));
}

cTreeList &addNode(cTreeList &parent, const QString &text)
{
    cTreeList &node = parent.AppendChild(text, idBelow(parent, text));
    node.itemData = {{u"Typ"_s, node.GetEbene()}, {u"Text"_s, text}};
    return node;
}

// Leaves out groups without entries.
double addUp(cTreeList &node)
{
    const QVariant amount = node.itemData.value(u"BetragSW"_s);
    if (amount.isValid())
        return amount.toDouble();
    double saldo = 0;
    for (int i = node.count() - 1; i >= 0; --i) {
        cTreeList &child = node.GetChildAt(i);
        saldo += addUp(child);
        if (!child.HasChildren() && child.GetEbene() < 3)
            node.RemoveChildAt(i);
    }
    if (!node.IsRoot())
        node.itemData.set(u"Saldo"_s, saldo);
    return saldo;
}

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

} // namespace

Saldenbaum::Saldenbaum(const iQueryContext &context, ErrorList &errors, const Auswertungsfilter &filter,
                       const QString &names)
    : m_context(context),
      m_errors(errors),
      m_filter(filter),
      m_names(names)
{
    for (const QString &name : filter.auswahl)
        m_chosen << name.toCaseFolded();
}

cTreeList &Saldenbaum::addGroup(const QString &text)
{
    return addNode(*m_root, text);
}

void Saldenbaum::addTarget(RowId id, const QString &name, const QString &description, cTreeList *group)
{
    if (!m_chosen.contains(name.toCaseFolded()))
        return;
    const QString text = description.isEmpty() ? name : u"%1 (%2)"_s.arg(name, description);
    m_targets.try_emplace(nameKey(name), Target{&addNode(group ? *group : *m_root, text)});
    m_ids << QString::number(id);
}

Saldenbaum::Target *Saldenbaum::targetOf(const QString &name)
{
    const auto found = name.isEmpty() ? m_targets.end() : m_targets.find(nameKey(name));
    return found == m_targets.end() ? nullptr : &found->second;
}

Statement Saldenbaum::select(const Buchungsquelle &source) const
{
    const bool always = !m_filter.von.isValid() || !m_filter.bis.isValid();
    const QString chosen = u"(SELECT %1 WHERE _rowid IN (%2))"_s.arg(m_names, m_ids.join(u','));
    // With "+", as an index for the firm or the order would lead to the rows one by one.
    Statement rows = m_context.GetDB().prepare(
        u"SELECT "_s + QStringList{source.first, source.second, source.columns, u"b._rowid"_s}.join(u", "_s) +
        u" FROM "_s + source.tables +
        u" WHERE +b.Firma_id = ? AND (%1 IN %3 OR %2 IN %3)"_s.arg(source.first, source.second, chosen) +
        (always ? QString() : u" AND b.Datum BETWEEN ? AND ?"_s) + u" ORDER BY +"_s + source.order);
    if (rows.ok()) {
        rows.bind(1, m_context.GetFirmaID());
        if (!always) {
            rows.bind(2, m_filter.von);
            rows.bind(3, m_filter.bis);
        }
    }
    return rows;
}

// A target of the first level has groups in the order in which they come.
void Saldenbaum::add(Target &target, const QString &group, RowId id, const Dictionary &entry)
{
    cTreeList *place = target.node;
    if (place->GetEbene() == 1) {
        cTreeList *&known = target.groups[group.toCaseFolded()];
        if (!known)
            known = &addNode(*place, group);
        place = known;
    }
    if (!entry.isEmpty())
        place->AppendChild({}, idBelow(*place, id)).itemData = entry;
}

std::unique_ptr<cTreeList> Saldenbaum::of(const Buchungsquelle &source, const Read &read)
{
    Statement row = select(source);
    while (row.next()) {
        const auto [group, entry] = read(row);
        const RowId id = row.integer(row.columnCount() - 1);
        Target *const first = targetOf(row.text(0)), *const second = targetOf(row.text(1));
        if (first)
            add(*first, group, id, entry);
        if (second && second != first)
            add(*second, group, id, entry);
    }
    if (!row.ok()) {
        m_context.GetDB().addError(m_errors);
        m_root->DeleteAll(); // some of the amounts would pass for all
    }
    addUp(*m_root);
    return std::move(m_root);
}

std::unique_ptr<cTreeList> Saldenbaum::ofReceipts(Buchungsquelle source,
                                                  void (*own)(Dictionary &entry, const Statement &row))
{
    source.columns.prepend(u"b.Text, b.Beleg_Art, b.BelegNr, b.Datum, b.SummeSW, b.Steuersatz, "_s);
    source.order = u"b.Datum, b.BelegNr"_s;
    Belegnamen names(m_context, m_errors);
    return of(source, [&](const Statement &row) {
        const QString name = names.of(row.text(2), int(row.integer(3)));
        const QString number = row.text(4);
        Dictionary entry{{u"Typ"_s, 3},
                         {u"Text"_s, number.isEmpty() ? name : name + u", BelegNr. "_s + number},
                         {u"Datum"_s, row.day(5)},
                         {u"BetragSW"_s, roundHalfUp(row.number(6))},
                         {u"Steuer"_s, row.text(7)}};
        own(entry, row);
        return std::pair{name, entry};
    });
}

std::unique_ptr<cTreeList> Saldenbaum::ofReceipts(const QString &target)
{
    return ofReceipts({.first = target,
                       .second = u"NULL"_s,
                       .columns = u"b._rowid, b.Source, b.Reise_id"_s,
                       .tables = u"BELEG b"_s},
                      [](Dictionary &entry, const Statement &row) {
                          entry.set(u"BelegRowID"_s, row.integer(8));
                          entry.set(u"Art"_s, BelegGetArt(int(row.integer(9)), row.integer(10)));
                      });
}
