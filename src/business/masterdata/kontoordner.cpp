/*
 * Builds the tree of a chart of accounts from a fixed table of folders and hangs the accounts of a
 * plan into it. GetKontoordner makes the folders that the firm's country has, findOrdner picks the
 * one for an account, and GetKontobaum joins the two. A type's position under the root is its
 * number, and the rows point into the plan, which therefore has to outlive the tree.
 */
#include "business/masterdata/kontoordner.h"

#include "rules/countryset.h"

namespace {

struct Delivered {
    const char16_t *name; // of a type; a group has its own by the country
    int gruppe = Kontogruppe::Keine;
    int countries = 0; // whose trips need it; 0 for every firm
};

using K = Kontogruppe;

// The order matters: an entry with a name opens the next type, and those without one become its
// groups. The types that depend on the country stand last, so leaving them out doesn't shift the
// numbers of the others.
constexpr Delivered folders[] = {
    {u"Belegarten"},
    {nullptr, K::Allgemein},
    {nullptr, K::Arbeitnehmer, CH | DE | AT},
    {nullptr, K::Unternehmer, CH | DE | AT},
    {nullptr, K::Kfz},
    {u"Zahlungsarten"},
    {nullptr, K::Firma},
    {nullptr, K::Privat},
    {u"Reisekosten", K::Keine, CH | DE | AT},
    {nullptr, K::Allgemein, CH | AT},
    {nullptr, K::Arbeitnehmer, CH | DE | AT},
    {nullptr, K::Unternehmer, CH | DE | AT},
    {u"Sonstige", K::Keine, CH | DE | AT},
};

} // namespace

std::shared_ptr<cTreeList> GetKontoordner(const Rules &firm, const cTreeList *before)
{
    auto root = std::make_shared<cTreeList>();
    for (const Delivered &folder : folders) {
        const bool exists = folder.countries == 0 || hasRule(folder.countries, firm.land);
        if (firm.belegarten == Country::None || !exists)
            continue;
        // A type gets the next free position, a group that of the type appended last: after
        // "Belegarten" the count is 1, so its groups get 0.
        const int typ = root->count() - (folder.name ? 0 : 1);
        // Type 1 with group 3 gives -203. With groups below 100 the four types stay above -500,
        // clear of the unsaved accounts, which start at -1000.
        const RowId id = -100 * (typ + 1) - folder.gruppe; // that no account has
        const QString name = folder.name ? QString::fromUtf16(folder.name)
                                         : K::GruppeGetString(folder.gruppe, firm.belegarten);
        const auto node = std::make_shared<Kontozeile>(name, id);
        // The identifier depends on type and group alone, so the same folder is found in the
        // former tree and stays open.
        const cTreeList *same = mLookupAndFormat::KtoTypGetObject(id, before);
        node->isExpanded = same && same->isExpanded;
        node->isFolder = node->itemBold = true;
        node->typ = typ;
        node->gruppe = folder.gruppe;
        (folder.name ? *root : root->GetChildAt(typ)).AppendChild(node);
    }
    return root;
}

Kontozeile *findOrdner(const cTreeList &tree, const Rules &firm, const cKonto &account)
{
    const bool isOfTravellers = account.art == K::Arbeitnehmer || account.art == K::Unternehmer;
    // A firm without country rules for trips has fewer types, so a number beyond the last folder
    // is normal here.
    if (account.typ < 0 || account.typ >= tree.count() || (isOfTravellers && firm.land == Country::None))
        return nullptr;
    // The cast holds because the nodes below the root are made as Kontozeile; the root itself is
    // not one.
    auto &type = static_cast<Kontozeile &>(tree.GetChildAt(account.typ));
    for (const auto &child : type.children()) {
        auto &group = static_cast<Kontozeile &>(*child);
        if (group.eintrag) // the folders come first
            break;
        if (group.gruppe == account.art)
            return &group;
    }
    return &type;
}

// New accounts have no identifier yet: theirs are negative, too.
std::shared_ptr<cTreeList> GetKontobaum(const Rules &firm, Kontenplan &plan, const cTreeList *before)
{
    const std::shared_ptr<cTreeList> tree = GetKontoordner(firm, before);
    RowId unsaved = -1000;
    for (Kontoeintrag &entry : plan.eintraege) {
        // Counts down for each new account, even for one that gets no row below.
        const RowId id = entry.konto.isNew() ? unsaved-- : entry.konto.GetRowID();
        Kontozeile *folder = entry.isDeleted ? nullptr : findOrdner(*tree, firm, entry.konto);
        if (!folder)
            continue;
        const auto node = std::make_shared<Kontozeile>(QString(), id);
        node->typ = folder->typ;
        node->gruppe = folder->gruppe;
        // Leads to the entry in the plan itself, not to a copy, so changes through the row reach
        // the plan. The tree must be rebuilt when entries move in memory.
        node->eintrag = &entry;
        folder->AppendChild(node);
    }
    return tree;
}
