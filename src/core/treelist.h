// A node of the trees that evaluations return and tree views show. A node owns its children.
#pragma once

#include "core/transfer.h"

#include <QIcon>
#include <QSet>

class cTreeList : public iQJTransferJSON {
public:
    explicit cTreeList(const QString &text = {}, RowId id = 0, const QVariant &tag = {})
        : itemText(text),
          itemID(id),
          itemTag(tag)
    {
    }
    cTreeList(const cTreeList &) = delete;
    ~cTreeList() override;

    QString itemText;
    RowId itemID = 0; // of what the node stands for
    QVariant itemTag; // what kind of thing the node stands for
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
    int GetNumberOfElements() const; // with itself and all below
    cTreeList &GetChildAt(int index) const { return *m_children.at(index); }
    cTreeList &GetNode(std::initializer_list<int> path); // {0, 2}: the third child of the first
    int IndexOfChild(const cTreeList &node) const;       // -1 when it is none
    bool IsChild(const cTreeList &node) const;           // at any depth

    cTreeList &AppendChild(std::shared_ptr<cTreeList> node);
    cTreeList &AppendChild(const QString &text = {}, RowId id = 0, const QVariant &tag = {});
    cTreeList &InsertChildAt(int index, std::shared_ptr<cTreeList> node);
    std::shared_ptr<cTreeList> RemoveChildAt(int index);
    void DeleteFromParent(); // and itself with it; not the root
    void DeleteAll();        // takes the whole tree apart, also for who still holds one of its nodes

    cTreeList *GetParent() const { return m_parent; }
    bool IsRoot() const { return !m_parent; }
    cTreeList &GetRoot();
    int GetEbene() const; // 0 for the root

    void ExpandAll() { setAll(&cTreeList::isExpanded, true); }
    void CollapseAll() { setAll(&cTreeList::isExpanded, false); }
    void DeselectAll() { setAll(&cTreeList::itemSelected, false); }
    void ExpandEbene(int level);                // shows the levels down to this one, counted from the root
    void ExpandParent();                        // shows this node: all above it are expanded
    void ExpandItemViaTag(const QVariant &tag); // selects and shows only what has this tag

    // Which of the nodes below are expanded, by identifier or by tag, for a tree that is built anew later:
    // what is found there is expanded and taken from the set.
    using Expanded = QSet<QString>;
    void GetExpandedState(Expanded &state) const;
    void SetExpandedState(Expanded &state);
    void GetExpandedStateViaTag(Expanded &state) const;
    void SetExpandedStateViaTag(Expanded &state);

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
    void setAll(bool cTreeList::*flag, bool value);

    using Key = QString (*)(const cTreeList &); // empty for a node that has none
    void collectExpanded(Expanded &state, Key key) const;
    void restoreExpanded(Expanded &state, Key key);

    cTreeList *m_parent = nullptr;
    Children m_children;
};

// What stored trees may call their plain nodes.
class cTreeListBase : public cTreeList {};
