#include "ui/listbox.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Place {
    RowId id;
    QString name;
    int people = 0;
    RowId GetRowID() const { return id; }
};

class ListTest : public testing::Test {
public:
    RecordRows<Place> rows{{
        {{u"ID"_s}},
        {{.name = u"Ort"_s, .width = u"1*"_s}, &Place::name, into(&Place::name)},
        {{.name = u"Einwohner"_s, .width = 80},
         [](const Place &p) { return Cell(QString::number(p.people), p.people); }},
    }};
    bListbox list{rows};

    void fill()
    {
        rows.assign({{1, u"Zürich"_s, 400}, {2, u"aarau"_s, 21}, {3, u"Ägeri"_s, 6}, {4, u"Bern"_s, 130}});
        list.reload();
    }
    QString names() const
    {
        QStringList result;
        for (int row = 0; row < rows.size(); ++row)
            result << rows[row].name;
        return result.join(u' ');
    }
};

} // namespace

TEST_F(ListTest, KeepsTheSelectionByIdentifier)
{
    fill();
    list.select({1, 3});
    rows.assign({{4, u"Bern"_s}, {7, u"Thun"_s}, {2, u"Aarau"_s}});
    list.reload();
    EXPECT_THAT(list.selectedRows(), ElementsAre(0, 2));
    EXPECT_EQ(list.GetStatusText(), u"2 von 3 ausgewählt"_s);
}

TEST_F(ListTest, SortsAsPeopleExpect)
{
    fill();
    list.setListIndex(0);
    list.sortBy(1);
    EXPECT_EQ(names(), u"aarau Ägeri Bern Zürich"_s);
    list.sortBy(2, -1);
    EXPECT_EQ(names(), u"Zürich Bern aarau Ägeri"_s);
    EXPECT_EQ(list.GetRowID(), 1);
}
