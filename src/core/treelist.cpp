#include "core/treelist.h"

#include "core/value.h"

cTreeList &cTreeList::AppendChild(const QString &text, RowId id, const QVariant &tag)
{
    return AppendChild(std::make_shared<cTreeList>(text, id, tag));
}

cTreeList &cTreeList::AppendChild(std::shared_ptr<cTreeList> node)
{
    node->m_parent = this;
    return *m_children.emplace_back(std::move(node));
}

std::shared_ptr<cTreeList> cTreeList::RemoveChildAt(int index)
{
    std::shared_ptr<cTreeList> node = std::move(m_children.at(index));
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
