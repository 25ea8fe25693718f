// The settings of whoever is logged in: named lists that windows and panes read and write as they like. The
// program loads them after the login and saves them.
#pragma once

#include "core/propertylist.h"

#include <memory>
#include <vector>

using PropertyLists = std::vector<std::shared_ptr<cPropertyList>>;

PropertyLists &userPref();

// The list of that name, made when there is none; nothing without a name.
std::shared_ptr<cPropertyList> GetUserPrefInstance(const QString &name);

// The general ones, as "ReturnIsTab".
inline std::shared_ptr<cPropertyList> pListUser()
{
    return GetUserPrefInstance(u"pList_cApp"_s);
}
