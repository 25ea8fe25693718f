// The folders of a chart of accounts, still without accounts: one for each type, in the order of the types,
// and in it those of its groups.
//
//     tree = GetKontoordner(rules(context), tree.get()); // as open as they were
//     tree->GetChildAt(account.typ)                      // holds the accounts without a group
#pragma once

#include "core/treelist.h"
#include "rules/rules.h"

struct Kontoordner : cTreeList {
    using cTreeList::cTreeList;
    int typ = 0;    // of its accounts
    int gruppe = 0; // Kontogruppe::Keine: the folder of the type itself
};

// None in a country without rules.
std::shared_ptr<cTreeList> GetKontoordner(const Rules &firm, const cTreeList *before = nullptr);
