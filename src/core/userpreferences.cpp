#include "core/userpreferences.h"

PropertyLists &userPref()
{
    static PropertyLists lists;
    return lists;
}

std::shared_ptr<cPropertyList> GetUserPrefInstance(const QString &name)
{
    if (name.isEmpty())
        return nullptr;
    for (const auto &list : userPref())
        if (sameText(list->name, name))
            return list;
    return userPref().emplace_back(std::make_shared<cPropertyList>(name));
}
