// The tree of an evaluation. Every node below the root has a "Typ" in its data: 1 and 2 are groups, with
// "Text" and "Saldo", 3 is an entry, with "BetragSW" and more. What has no entries isn't there. A node has
// the same identifier in the next tree.
//
//     Saldenbaum tree(context, errors, filter, u"Name FROM KOSTENSTELLE"_s);
//     for (const cKostenstelle &one : …)
//         tree.addTarget(one.GetRowID(), one.name, one.beschreibung);
//     return tree.ofReceipts(u"b.Kostenstelle"_s);
#pragma once

#include "core/errors.h"
#include "core/treelist.h"
#include "database/context.h"
#include "database/statement.h"

#include <unordered_map>

struct Auswertungsfilter {
    enum Export { Alle, NichtExportierte, NurExportierte };

    QStringList auswahl;      // the names of the cost centres or payment types
    QDate von = {}, bis = {}; // none: of all years
    int statusExport = Alle;  // of trips
};

// Where the entries come from. "b" is the table with their firm and day; two columns name their targets.
struct Buchungsquelle {
    QString first, second, columns, tables, order;
};

class Saldenbaum {
public:
    // The names are those that the filter chooses from, as the database has them.
    Saldenbaum(const iQueryContext &context, ErrorList &errors, const Auswertungsfilter &filter,
               const QString &names);

    cTreeList &addGroup(const QString &text);
    // What entries are charged to, in a group or as one of the first level; only when it was chosen.
    void addTarget(RowId id, const QString &name, const QString &description, cTreeList *group = nullptr);

    // Each of these ends the tree. Receipts are grouped by the names of their types: "BelegRowID", "Text",
    // "Art", "Datum", "BetragSW", "Steuer".
    std::unique_ptr<cTreeList> ofReceipts(const QString &target);
    // In place of the row and its "Art" there is what `own` reads, from column 8 on.
    std::unique_ptr<cTreeList> ofReceipts(Buchungsquelle source,
                                          void (*own)(Dictionary &entry, const Statement &row));
    // What `read` makes of a row, from column 2 on: the text of its group, and the entry, which may be empty.
    using Read = std::function<std::pair<QString, Dictionary>(const Statement &row)>;
    std::unique_ptr<cTreeList> of(const Buchungsquelle &source, const Read &read);

private:
    struct Target {
        cTreeList *node;
        QHash<QString, cTreeList *> groups = {};
    };
    Statement select(const Buchungsquelle &source) const;
    Target *targetOf(const QString &name); // nothing unless it was chosen
    static void add(Target &target, const QString &group, RowId id, const Dictionary &entry);

    const iQueryContext m_context;
    ErrorList &m_errors;
    const Auswertungsfilter m_filter;
    const QString m_names;
    QSet<QString> m_chosen;
    QStringList m_ids;
    std::unordered_map<QByteArray, Target> m_targets; // see nameKey()
    std::unique_ptr<cTreeList> m_root = std::make_unique<cTreeList>();
};
