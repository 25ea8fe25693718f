// The folders of a chart of accounts, still without accounts: one for each type, in the order of the types,
// and in it those of its groups.
//
//     tree = GetKontoordner(rules(context), tree.get()); // as open as they were
//     tree->GetChildAt(account.typ)                      // holds the accounts without a group
//
// A folder's tag is the type of its accounts, its "Art" their group: that of the type itself is 0.
#pragma once

#include "core/treelist.h"
#include "rules/rules.h"

// None in a country without rules.
std::shared_ptr<cTreeList> GetKontoordner(const Rules &firm, const cTreeList *before = nullptr);
