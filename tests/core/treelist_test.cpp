#include "core/json.h"
#include "core/log.h"
#include "core/treelist.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::UnorderedElementsAre;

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
    cTreeList *deepest = root.GetNode({0, 0, 0});
    ASSERT_TRUE(deepest);
    EXPECT_EQ(deepest->itemText, u"A11"_s);
    EXPECT_EQ(root.GetNode({}), &root);
    EXPECT_EQ(root.GetNode({0, 7}), nullptr);
    EXPECT_EQ(deepest->GetEbene(), 3);
    EXPECT_EQ(&deepest->GetRoot(), &root);
    EXPECT_EQ(root.GetNumberOfElements(), 7);
    EXPECT_TRUE(a.IsChild(deepest));
    EXPECT_FALSE(b.IsChild(deepest));
    EXPECT_FALSE(a.IsChild(&a));
    EXPECT_EQ(root.SearchItemViaText(u"a1"), root.GetNode({0, 0}));
    EXPECT_EQ(root.SearchItemViaTag(2.0), root.GetNode({0, 1}));

    const std::unique_ptr<cTreeList> taken = root.RemoveChildAt(root.IndexOfChild(&a));
    EXPECT_TRUE(taken->IsRoot());
    EXPECT_EQ(root.IndexOfChild(taken.get()), -1);
    EXPECT_EQ(deepest->GetEbene(), 2);
}

TEST_F(TreeList, ExpandsByLevelAndTag)
{
    root.ExpandEbene(0);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre());
    root.GetNode({0, 0})->isExpanded = true;
    root.ExpandEbene(2);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A"_s, u"B"_s));
    a.CollapseAll();
    a.ExpandEbene(3);
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A1"_s, u"A2"_s, u"B"_s));

    root.ExpandItemViaTag(QVariant());
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A1"_s, u"A2"_s, u"B"_s));
    root.ExpandItemViaTag(u"x"_s);
    EXPECT_THAT(texts(&cTreeList::itemSelected), ElementsAre(u"A1"_s, u"B1"_s));
    EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"Wurzel"_s, u"A"_s, u"B"_s));
}

TEST_F(TreeList, RestoresWhatWasOpen)
{
    a.isExpanded = true;
    root.GetNode({0, 0})->isExpanded = true;
    root.GetNode({1, 0})->isExpanded = true; // below a closed node
    const QSet<QString> open = root.GetExpandedState();
    EXPECT_THAT(open, UnorderedElementsAre(u"1"_s, u"11"_s));
    const QSet<QString> tags = root.GetExpandedState(cTreeList::ByTag);
    EXPECT_THAT(tags, UnorderedElementsAre(u"a"_s, u"x"_s));
    for (const cTreeList::Key key : {cTreeList::ById, cTreeList::ByTag}) {
        root.CollapseAll();
        root.SetExpandedState(key == cTreeList::ById ? open : tags, key);
        EXPECT_THAT(texts(&cTreeList::isExpanded), ElementsAre(u"A"_s, u"A1"_s));
    }
}

TEST_F(TreeList, TravelsAsJson)
{
    a.isExpanded = true;
    b.itemBold = true;
    const QString json = toJson(QVariant::fromValue(root.Serialize2JSON()));
    cTreeList copy;
    ASSERT_TRUE(copy.LoadFromJSON(*objectFromJson(json)));
    EXPECT_EQ(toJson(QVariant::fromValue(copy.Serialize2JSON())), json);
    EXPECT_EQ(copy.GetNode({0, 0, 0})->GetEbene(), 3);
    EXPECT_TRUE(copy.GetNode({1})->itemBold);

    const QString mixed = u"{\"JSON_KLASSENNAME\":\"ctreelist\",\"child\":["
                          u"{\"JSON_KLASSENNAME\":\"cTreeListBase\",\"itemText\":\"a\"},"
                          u"{\"JSON_KLASSENNAME\":\"cReise\"},7]}"_s;
    ASSERT_TRUE(copy.LoadFromJSON(*objectFromJson(mixed)));
    EXPECT_EQ(copy.count(), 1);
    EXPECT_TRUE(diagnosticLines().last().endsWith(u"wurde nicht erzeugt."_s));
    EXPECT_FALSE(copy.LoadFromJSON({{u"itemText"_s, u"x"_s}}));
    EXPECT_EQ(copy.itemText, u"Wurzel"_s);
}
