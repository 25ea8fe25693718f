#include "core/userpreferences.h"

#include <algorithm>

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

std::shared_ptr<cPropertyList> findList(const PropertyLists &lists, const QString &name)
{
    const auto found =
        std::ranges::find_if(lists, [&](const auto &list) { return sameText(list->name, name); });
    return found == lists.end() ? nullptr : *found;
}

static std::shared_ptr<cPropertyList> listNamed(const QString &name, PropertyLists &lists, bool global)
{
    if (name.isEmpty())
        return nullptr;
    if (auto list = findList(lists, name))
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

QString PreferenceTag(const QString &name, bool ofRecord, RowId id)
{
    return ofRecord && id != 0 ? name + u'_' + QString::number(id) : name;
}
