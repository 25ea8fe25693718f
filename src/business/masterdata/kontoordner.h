// The tree of a chart of accounts: a folder for each type, in the order of the types, in it one for each of
// its groups, and in them the accounts.
//
//     tree = GetKontobaum(rules(context), plan, tree.get()); // as open as it was
#pragma once

#include "business/masterdata/kontenplan.h"

struct Kontozeile : cTreeList {
    using cTreeList::cTreeList;
    bool isOfReceipts() const { return typ == cKonto::Belegart || typ == cKonto::Zahlungsart; }

    int typ = 0;                     // of its accounts
    int gruppe = Kontogruppe::Keine; // none: the folder of the type itself
    Kontoeintrag *eintrag = nullptr; // an account, and no folder
};

// Only the folders; none in a country without rules.
std::shared_ptr<cTreeList> GetKontoordner(const Rules &firm, const cTreeList *before = nullptr);

// The folder of the account's group, else that of its type; null for an account that the firm doesn't see.
Kontozeile *findOrdner(const cTreeList &tree, const Rules &firm, const cKonto &account);

// With the accounts of the plan, to which its rows lead.
std::shared_ptr<cTreeList> GetKontobaum(const Rules &firm, Kontenplan &plan, const cTreeList *before);
