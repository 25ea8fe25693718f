#include "core/treelist.h"

#include "core/value.h"

cTreeList &cTreeList::AppendChild(const QString &text, RowId id, const QVariant &tag)
{
    return AppendChild(std::make_shared<cTreeList>(text, id, tag));
}

cTreeList &cTreeList::AppendChild(std::shared_ptr<cTreeList> node)
{
    return InsertChildAt(count(), std::move(node));
}

cTreeList &cTreeList::InsertChildAt(int index, std::shared_ptr<cTreeList> node)
{
    node->m_parent = this;
    return **m_children.insert(m_children.begin() + index, std::move(node));
}

std::shared_ptr<cTreeList> cTreeList::RemoveChildAt(int index)
{
    std::shared_ptr<cTreeList> node = std::move(m_children.at(index));
    m_children.erase(m_children.begin() + index);
    node->m_parent = nullptr;
    return node;
}

void cTreeList::DeleteAll()
{
    for (const auto &child : m_children) {
        child->DeleteAll();
        child->itemPicture = {};
        child->m_parent = nullptr;
    }
    m_children.clear();
}

// Somebody may hold a child for longer.
cTreeList::~cTreeList()
{
    for (const auto &child : m_children)
        child->m_parent = nullptr;
}

void cTreeList::DeleteFromParent()
{
    if (m_parent)
        m_parent->RemoveChildAt(m_parent->IndexOfChild(*this));
}

int cTreeList::GetNumberOfElements() const
{
    int elements = 1;
    for (const auto &child : m_children)
        elements += child->GetNumberOfElements();
    return elements;
}

cTreeList &cTreeList::GetNode(std::initializer_list<int> path)
{
    cTreeList *node = this;
    for (const int index : path)
        node = &node->GetChildAt(index);
    return *node;
}

int cTreeList::IndexOfChild(const cTreeList &node) const
{
    const auto place = std::ranges::find(m_children, &node, &std::shared_ptr<cTreeList>::get);
    return place == m_children.end() ? -1 : int(place - m_children.begin());
}

bool cTreeList::IsChild(const cTreeList &node) const
{
    return node.m_parent && (node.m_parent == this || IsChild(*node.m_parent));
}

cTreeList &cTreeList::GetRoot()
{
    return m_parent ? m_parent->GetRoot() : *this;
}

int cTreeList::GetEbene() const
{
    return m_parent ? m_parent->GetEbene() + 1 : 0;
}

void cTreeList::setAll(bool cTreeList::*flag, bool value)
{
    walk([&](cTreeList &node) {
        node.*flag = value;
        return true;
    });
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
    for (cTreeList *above = m_parent; above; above = above->m_parent)
        above->isExpanded = true;
}

void cTreeList::ExpandItemViaTag(const QVariant &tag)
{
    if (!tag.isValid())
        return;
    CollapseAll();
    DeselectAll();
    const auto select = [&](cTreeList &node) {
        if (!sameValue(node.itemTag, tag))
            return true;
        node.itemSelected = true;
        node.ExpandParent();
        return false;
    };
    if (select(GetRoot())) {
        for (const auto &child : m_children)
            child->walk(select);
    }
}

static QString idKey(const cTreeList &node)
{
    return QString::number(node.itemID);
}

// The number 7 and the text "7" are two tags.
static QString tagKey(const cTreeList &node)
{
    if (!node.itemTag.isValid())
        return {};
    return (isNumber(node.itemTag) ? u'#' : u'"') + valueText(node.itemTag).toCaseFolded();
}

void cTreeList::collectExpanded(Expanded &state, Key key) const
{
    for (const auto &child : m_children) {
        const QString name = child->isExpanded ? key(*child) : QString();
        if (name.isEmpty() || (key == tagKey && state.contains(name)))
            continue; // of nodes with the same tag only the first is found again
        state.insert(name);
        child->collectExpanded(state, key);
    }
}

void cTreeList::restoreExpanded(Expanded &state, Key key)
{
    for (const auto &child : m_children) {
        const QString name = key(*child);
        if (!state.remove(name))
            continue;
        child->isExpanded = true;
        child->restoreExpanded(state, key);
    }
}

void cTreeList::GetExpandedState(Expanded &state) const
{
    collectExpanded(state, idKey);
}

void cTreeList::SetExpandedState(Expanded &state)
{
    restoreExpanded(state, idKey);
}

void cTreeList::GetExpandedStateViaTag(Expanded &state) const
{
    collectExpanded(state, tagKey);
}

void cTreeList::SetExpandedStateViaTag(Expanded &state)
{
    restoreExpanded(state, tagKey);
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

static QVariant childrenOf(const iQJTransferJSON &node)
{
    TransferObjects nodes;
    for (const auto &child : static_cast<const cTreeList &>(node).children())
        nodes << child;
    return QVariant::fromValue(nodes);
}

static void setChildren(iQJTransferJSON &node, const QVariant &nodes)
{
    auto &parent = static_cast<cTreeList &>(node);
    parent.DeleteAll();
    for (const TransferObject &child : nodes.value<TransferObjects>())
        parent.AppendChild(std::static_pointer_cast<cTreeList>(child));
}

// Only nodes and lists travel: what a number or text stands for, the reader can't know.
static QVariant travellingTag(const iQJTransferJSON &node)
{
    const QVariant &tag = static_cast<const cTreeList &>(node).itemTag;
    return tag.metaType().id() > QMetaType::User || tag.typeId() == QMetaType::QStringList ? tag : QVariant();
}

const Properties &cTreeList::properties() const
{
    using T = cTreeList;
    static const Properties all{{"child", childrenOf, setChildren},
                                property<&T::isExpanded>("isExpanded"),
                                property<&T::itemSelected>("itemSelected"),
                                property<&T::itemText>("itemText"),
                                property<&T::isFolder>("isFolder"),
                                property<&T::itemBold>("itemBold"),
                                property<&T::itemCheck>("itemCheck"),
                                {"itemTag", travellingTag, property<&T::itemTag>("itemTag").set}};
    return all;
}

const TransferForm &cTreeList::transferForm() const
{
    static const TransferForm form{
        .name = u"JSONMBS"_s,
        .classes = {{u"cTreeList"_s, [] { return TransferObject(new cTreeList); }},
                    {u"cTreeListBase"_s, [] { return TransferObject(new cTreeListBase); }}},
        .valueLists = true,
        .takesOtherKinds = false,
        .keepsSameText = false,
    };
    return form;
}
