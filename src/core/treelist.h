// A node of the trees that evaluations return and tree views show. A node owns its children.
#pragma once

#include "core/transfer.h"

#include <QIcon>
#include <memory>
#include <vector>

class cTreeList {
public:
    explicit cTreeList(const QString &text = {}, RowId id = 0, const QVariant &tag = {})
        : itemText(text),
          itemID(id),
          itemTag(tag)
    {
    }
    cTreeList(const cTreeList &) = delete;

    QString itemText;
    RowId itemID = 0; // of what the node stands for
    QVariant itemTag; // what kind of thing the node stands for
    Dictionary itemData;
    QIcon itemPicture;
    bool isExpanded = false;
    bool isFolder = false;
    bool itemBold = false;
    bool itemCheck = false;
    bool itemSelected = false;

    using Children = std::vector<std::unique_ptr<cTreeList>>;
    const Children &children() const { return m_children; }
    bool HasChildren() const { return !m_children.empty(); }
    int count() const { return int(m_children.size()); }
    cTreeList &GetChildAt(int index) const { return *m_children.at(index); }

    cTreeList &AppendChild(std::unique_ptr<cTreeList> node);
    cTreeList &AppendChild(const QString &text = {}, RowId id = 0, const QVariant &tag = {});
    std::unique_ptr<cTreeList> RemoveChildAt(int index);
    void DeleteAll() { m_children.clear(); }

    cTreeList *GetParent() const { return m_parent; }
    bool IsRoot() const { return !m_parent; }
    cTreeList &GetRoot();
    int GetEbene() const; // 0 for the root

    void ExpandAll();
    void ExpandEbene(int level); // shows the levels down to this one, counted from the root

    // The first in the order of reading, or null.
    cTreeList *SearchItemViaText(QStringView text);
    cTreeList *SearchItemViaTag(const QVariant &tag);

    // The texts, flags and shape of the tree.
    Dictionary Serialize2JSON() const;
    bool LoadFromJSON(const Dictionary &json);

    static constexpr const char *className = "cTreeList";
    static constexpr auto members =
        std::tuple(member("itemText", &cTreeList::itemText), member("isExpanded", &cTreeList::isExpanded),
                   member("itemSelected", &cTreeList::itemSelected), member("isFolder", &cTreeList::isFolder),
                   member("itemBold", &cTreeList::itemBold), member("itemCheck", &cTreeList::itemCheck));

    // The node before its children. The function answers false to pass over the children.
    template <typename Visit>
    void walk(Visit visit)
    {
        if (visit(*this)) {
            for (const auto &child : m_children)
                child->walk(visit);
        }
    }

private:
    template <typename Matches>
    cTreeList *find(Matches matches);

    cTreeList *m_parent = nullptr;
    Children m_children;
};

using cTreeListBase = cTreeList;
