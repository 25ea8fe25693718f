#include "core/treelist.h"

#include "core/log.h"

#include <algorithm>

int cTreeList::IndexOfChild(const cTreeList *node) const
{
    const auto place = std::ranges::find(m_children, node, &std::unique_ptr<cTreeList>::get);
    return place == m_children.end() ? -1 : int(place - m_children.begin());
}

cTreeList *cTreeList::GetNode(const QList<int> &path)
{
    cTreeList *node = this;
    for (const int index : path) {
        if (index < 0 || index >= node->count())
            return nullptr;
        node = &node->GetChildAt(index);
    }
    return node;
}

int cTreeList::GetNumberOfElements() const
{
    int number = 1;
    for (const auto &child : m_children)
        number += child->GetNumberOfElements();
    return number;
}

cTreeList &cTreeList::AppendChild(const QString &text, RowId id, const QVariant &tag)
{
    return AppendChild(std::make_unique<cTreeList>(text, id, tag));
}

cTreeList &cTreeList::InsertChildAt(int index, std::unique_ptr<cTreeList> node)
{
    node->m_parent = this;
    return **m_children.insert(m_children.begin() + index, std::move(node));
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

bool cTreeList::IsChild(const cTreeList *node) const
{
    while (node && node->m_parent != this)
        node = node->m_parent;
    return node;
}

void cTreeList::ExpandAll()
{
    walk([](cTreeList &node) { return node.isExpanded = true; });
}

void cTreeList::CollapseAll()
{
    walk([](cTreeList &node) { return !(node.isExpanded = false); });
}

void cTreeList::DeselectAll()
{
    walk([](cTreeList &node) { return !(node.itemSelected = false); });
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

void cTreeList::ExpandParent()
{
    for (cTreeList *node = m_parent; node; node = node->m_parent)
        node->isExpanded = true;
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

void cTreeList::ExpandItemViaTag(const QVariant &tag)
{
    if (!tag.isValid())
        return;
    CollapseAll();
    DeselectAll();
    walk([&](cTreeList &node) {
        node.itemSelected = sameValue(node.itemTag, tag);
        if (node.itemSelected)
            node.ExpandParent();
        return !node.itemSelected;
    });
}

QString cTreeList::stateKey(Key key) const
{
    return key == ById ? QString::number(itemID) : valueText(itemTag).toCaseFolded();
}

QSet<QString> cTreeList::GetExpandedState(Key key) const
{
    QSet<QString> state;
    for (const auto &child : m_children) {
        const QString name = child->stateKey(key);
        if (child->isExpanded && !name.isEmpty() && !state.contains(name))
            state += child->GetExpandedState(key) << name;
    }
    return state;
}

void cTreeList::SetExpandedState(QSet<QString> state, Key key)
{
    restore(state, key);
}

void cTreeList::restore(QSet<QString> &state, Key key)
{
    for (const auto &child : m_children) {
        if (!state.remove(child->stateKey(key)))
            continue;
        child->isExpanded = true;
        child->restore(state, key);
    }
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
