// A node of the trees that evaluations return and tree views show. A node owns its children.
#pragma once

#include "core/transfer.h"

#include <QIcon>

class cTreeList : public iQJTransferJSON {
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

    using Children = std::vector<std::shared_ptr<cTreeList>>;
    const Children &children() const { return m_children; }
    bool HasChildren() const { return !m_children.empty(); }
    int count() const { return int(m_children.size()); }
    cTreeList &GetChildAt(int index) const { return *m_children.at(index); }

    cTreeList &AppendChild(std::shared_ptr<cTreeList> node);
    cTreeList &AppendChild(const QString &text = {}, RowId id = 0, const QVariant &tag = {});
    std::shared_ptr<cTreeList> RemoveChildAt(int index);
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

    // As JSON a tree keeps its texts, flags and shape.
    const Properties &properties() const override;
    const TransferForm &transferForm() const override;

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

// What stored trees may call their plain nodes.
class cTreeListBase : public cTreeList {};
