#include "core/treelist.h"

#include "core/log.h"

cTreeList &cTreeList::AppendChild(const QString &text, RowId id, const QVariant &tag)
{
    return AppendChild(std::make_unique<cTreeList>(text, id, tag));
}

cTreeList &cTreeList::AppendChild(std::unique_ptr<cTreeList> node)
{
    node->m_parent = this;
    return *m_children.emplace_back(std::move(node));
}

std::unique_ptr<cTreeList> cTreeList::RemoveChildAt(int index)
{
    std::unique_ptr<cTreeList> node = std::move(m_children.at(index));
    m_children.erase(m_children.begin() + index);
    node->m_parent = nullptr;
    return node;
}

cTreeList &cTreeList::GetRoot()
{
    return m_parent ? m_parent->GetRoot() : *this;
}

int cTreeList::GetEbene() const
{
    return m_parent ? m_parent->GetEbene() + 1 : 0;
}

void cTreeList::ExpandAll()
{
    walk([](cTreeList &node) { return node.isExpanded = true; });
}

void cTreeList::ExpandEbene(int level)
{
    if (level <= 0)
        return;
    for (const auto &child : m_children) {
        child->isExpanded = child->GetEbene() < level;
        if (child->isExpanded)
            child->ExpandEbene(level);
    }
}

template <typename Matches>
cTreeList *cTreeList::find(Matches matches)
{
    cTreeList *found = nullptr;
    walk([&](cTreeList &node) {
        if (!found && matches(node))
            found = &node;
        return !found;
    });
    return found;
}

cTreeList *cTreeList::SearchItemViaText(QStringView text)
{
    return find([&](const cTreeList &node) { return sameText(node.itemText, text); });
}

cTreeList *cTreeList::SearchItemViaTag(const QVariant &tag)
{
    return find([&](const cTreeList &node) { return sameValue(node.itemTag, tag); });
}

Dictionary cTreeList::Serialize2JSON() const
{
    Dictionary json = ::Serialize2JSON(*this);
    QVariantList nodes;
    for (const auto &child : m_children)
        nodes << QVariant::fromValue(child->Serialize2JSON());
    if (!nodes.isEmpty())
        json.set(u"child"_s, nodes);
    return json;
}

bool cTreeList::LoadFromJSON(const Dictionary &json)
{
    Dictionary own = json;
    if (sameText(json.text(classNameKey), u"cTreeListBase"))
        own.set(classNameKey, QString::fromLatin1(className));
    if (!::LoadFromJSON(*this, own))
        return false;
    if (json.has(u"child"_s))
        DeleteAll();
    for (const QVariant &item : json.value(u"child"_s).toList()) {
        auto node = std::make_unique<cTreeList>();
        const Dictionary child = item.value<Dictionary>();
        if (node->LoadFromJSON(child))
            AppendChild(std::move(node));
        else
            diagnostic(u"Eine Klasse mit dem Namen "_s + child.text(classNameKey) +
                       u" wurde nicht erzeugt."_s);
    }
    return true;
}
