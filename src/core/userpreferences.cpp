#include "core/userpreferences.h"

PropertyLists &userPref()
{
    static PropertyLists lists;
    return lists;
}

PropertyLists &globalPref()
{
    static PropertyLists lists;
    return lists;
}

static std::shared_ptr<cPropertyList> listNamed(const QString &name, PropertyLists &lists, bool global)
{
    if (name.isEmpty())
        return nullptr;
    for (const auto &list : lists)
        if (sameText(list->name, name))
            return list;
    return lists.emplace_back(std::make_shared<cPropertyList>(name, global));
}

std::shared_ptr<cPropertyList> GetUserPrefInstance(const QString &name)
{
    return listNamed(name, userPref(), false);
}

std::shared_ptr<cPropertyList> GetGlobalPrefInstance(const QString &name)
{
    return listNamed(name, globalPref(), true);
}
