#include "core/json.h"
#include "core/log.h"
#include "core/treelist.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Wurzel ─ A(1, "a") ─ A1(11, "x") ─ A11(111)
//        │           └ A2(12, 2)
//        └ B(2, "b") ─ B1(21, "X")
class TreeList : public testing::Test {
protected:
    TreeList()
    {
        a.AppendChild(u"A1"_s, 11, u"x"_s).AppendChild(u"A11"_s, 111);
        a.AppendChild(u"A2"_s, 12, 2);
        b.AppendChild(u"B1"_s, 21, u"X"_s);
    }
    QStringList texts(bool cTreeList::*flag)
    {
        QStringList result;
        root.walk([&](const cTreeList &node) {
            if (node.*flag)
                result << node.itemText;
            return true;
        });
        return result;
    }

    cTreeList root{u"Wurzel"_s};
    cTreeList &a = root.AppendChild(u"A"_s, 1, u"a"_s);
    cTreeList &b = root.AppendChild(u"B"_s, 2, u"b"_s);
};

TEST_F(TreeList, KnowsItsPlaces)
{
    cTreeList &a1 = a.GetChildAt(0);
    cTreeList &deepest = a1.GetChildAt(0);
    EXPECT_EQ(deepest.GetEbene(), 3);
    EXPECT_EQ(&deepest.GetRoot(), &root);
    EXPECT_EQ(root.SearchItemViaText(u"a1"), &a1);
    EXPECT_EQ(root.SearchItemViaTag(2.0), &a.GetChildAt(1));
    EXPECT_EQ(root.SearchItemViaTag(u"X"_s), &a1); // the first
    EXPECT_EQ(root.SearchItemViaTag(7), nullptr);

    const std::shared_ptr<cTreeList> taken = root.RemoveChildAt(0);
    EXPECT_TRUE(taken.get() == &a && taken->IsRoot());
    EXPECT_EQ(deepest.GetEbene(), 2);
}

TEST_F(TreeList, ExpandsByLevel)
{
    root.ExpandEbene(0);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre());
    a.GetChildAt(0).isExpanded = true;
    root.ExpandEbene(2);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A"_s, u"B"_s));
    a.ExpandEbene(3);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A"_s, u"A1"_s, u"A2"_s, u"B"_s));
}

TEST_F(TreeList, TakesNodesAnywhere)
{
    cTreeList &a1 = a.GetChildAt(0);
    EXPECT_EQ(root.GetNumberOfElements(), 7);
    EXPECT_EQ(&root.GetNode({0, 0}), &a1);
    EXPECT_EQ(&root.GetNode({}), &root);
    EXPECT_TRUE(root.IsChild(a1) && !b.IsChild(a1) && !root.IsChild(root));
    EXPECT_EQ(root.IndexOfChild(a1), -1);

    cTreeList &c = root.InsertChildAt(1, std::make_shared<cTreeList>(u"C"_s));
    EXPECT_EQ(root.IndexOfChild(b), 2);
    EXPECT_EQ(c.GetParent(), &root);
    a1.DeleteFromParent();
    root.DeleteFromParent();
    EXPECT_EQ(root.GetNumberOfElements(), 6);
}

TEST(HeldNodes, OutliveTheirTree)
{
    auto root = std::make_unique<cTreeList>();
    const auto held = std::make_shared<cTreeList>(u"A"_s);
    root->AppendChild(held).AppendChild(u"A1"_s);
    root.reset();
    EXPECT_TRUE(held->IsRoot() && held->HasChildren());
    cTreeList other;
    other.AppendChild(held);
    other.DeleteAll();
    EXPECT_TRUE(held->IsRoot() && !held->HasChildren());
}

TEST_F(TreeList, ShowsWhatHasATag)
{
    b.isExpanded = true;
    root.ExpandItemViaTag({});
    EXPECT_TRUE(b.isExpanded);
    root.ExpandItemViaTag(2.0);
    EXPECT_THAT(texts(&cTreeList::itemSelected), ElementsAre(u"A2"_s));
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"Wurzel"_s, u"A"_s));
    root.ExpandItemViaTag(u"x"_s);
    EXPECT_THAT(texts(&cTreeList::itemSelected), ElementsAre(u"A1"_s, u"B1"_s));
    root.itemTag = u"X"_s;
    root.ExpandItemViaTag(u"x"_s);
    EXPECT_THAT(texts(&cTreeList::itemSelected), ElementsAre(u"Wurzel"_s));
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre());
}

TEST_F(TreeList, ANewTreeIsExpandedLikeTheOldOne)
{
    root.ExpandAll();
    b.isExpanded = false; // hides B1
    for (const auto &[collect, restore, expanded] :
         {std::tuple{&cTreeList::GetExpandedState, &cTreeList::SetExpandedState,
                     QStringList{u"A"_s, u"A1"_s, u"A11"_s, u"A2"_s}},
          {&cTreeList::GetExpandedStateViaTag, &cTreeList::SetExpandedStateViaTag,
           QStringList{u"A"_s, u"A1"_s, u"A2"_s}}}) { // A11 has no tag
        cTreeList::Expanded state{u"7"_s};
        (root.*collect)(state);
        root.CollapseAll();
        (root.*restore)(state);
        EXPECT_EQ(texts(&cTreeList::isExpanded), expanded);
        EXPECT_EQ(state.size(), 1);
    }
}

TEST_F(TreeList, OfNodesWithTheSameTagOnlyTheFirstStaysExpanded)
{
    b.itemTag = u"A"_s;
    root.ExpandAll();
    cTreeList::Expanded state;
    root.GetExpandedStateViaTag(state);
    EXPECT_EQ(state.size(), 3); // without B1
    root.CollapseAll();
    root.SetExpandedStateViaTag(state);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A"_s, u"A1"_s, u"A2"_s));
}

TEST_F(TreeList, TravelsAsJson)
{
    a.isExpanded = true;
    b.itemBold = true;
    const QString json = toJson(QVariant::fromValue(root.Serialize2JSON()));
    cTreeList copy;
    ASSERT_TRUE(copy.LoadFromJSON(*objectFromJson(json)));
    EXPECT_EQ(toJson(QVariant::fromValue(copy.Serialize2JSON())), json);
    EXPECT_EQ(copy.GetChildAt(0).GetChildAt(0).GetChildAt(0).GetEbene(), 3);
    EXPECT_TRUE(copy.GetChildAt(1).itemBold);

    const QString mixed = u"{\"JSON_KLASSENNAME\":\"ctreelist\",\"child\":["
                          u"{\"JSON_KLASSENNAME\":\"cTreeListBase\",\"itemText\":\"a\"},"
                          u"{\"JSON_KLASSENNAME\":\"cReise\"},7]}"_s;
    ASSERT_TRUE(copy.LoadFromJSON(*objectFromJson(mixed)));
    ASSERT_EQ(copy.count(), 1);
    EXPECT_EQ(copy.GetChildAt(0).className(), u"cTreeListBase"_s);
    EXPECT_EQ(copy.GetChildAt(0).itemText, u"a"_s);
    EXPECT_EQ(diagnosticLines().last(), u"cJSONObjectFactory_CreateObjectFromClassName: Eine Klasse mit dem "
                                        "Namen unbekannt wurde nicht erzeugt."_s);
    EXPECT_FALSE(copy.LoadFromJSON({{u"itemText"_s, u"x"_s}}));
    EXPECT_EQ(copy.itemText, u"Wurzel"_s);

    copy.itemTag = 7; // plain tags don't travel, nodes do
    EXPECT_FALSE(copy.Serialize2JSON().has(u"itemTag"_s));
    copy.itemTag = QVariant::fromValue(TransferObject(new cTreeList(u"Knoten"_s)));
    cTreeList again;
    ASSERT_TRUE(again.LoadFromJSON(copy.Serialize2JSON()));
    EXPECT_EQ(again.itemTag.value<TransferObject>()->Serialize2JSON().text(u"itemText"_s), u"Knoten"_s);
}
