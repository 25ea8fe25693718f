/*
 * Checks how records become the data of a form: as rows of a table, as single values of the
 * document, and as the sorted lists of names and types for the menus.
 */
#include "forms/formdata.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

struct Vehicle {
    QString plate;
    QDate inspection;
    double power = 0;
};

// A field is read through a member or computed by a function. Its position is the column in each
// row, so IsStrong is found at index 3.
static const FormFields<Vehicle> vehicleFields = {
    {u"Plate"_s, &Vehicle::plate},
    {u"Inspection"_s, &Vehicle::inspection},
    {u"Power"_s, &Vehicle::power},
    {u"IsStrong"_s, [](const Vehicle &vehicle) { return vehicle.power > 100; }},
};

TEST(FormData, RowsHoldTheValuesOfRecords)
{
    // The second vehicle has no date, which must arrive as the empty date of the forms.
    const Vehicle vehicles[] = {{u"M-PH 271"_s, QDate(2026, 5, 1), 110}, {u"M-PH 272"_s}};
    cFormData data{iQueryContext()};
    EXPECT_TRUE(data.SetTableData(u"Vehicles"_s, vehicleFields, vehicles));
    // Tables are found whatever the case of their name.
    const cFormDataTable &table = *data.Table(u"vehicles"_s);
    ASSERT_EQ(table.rows.size(), 2u);
    EXPECT_EQ(table.rows[0][1].date().date(), QDate(2026, 5, 1));
    EXPECT_TRUE(table.rows[0][3].boolean());
    EXPECT_EQ(table.rows[1][0].text(), u"M-PH 272");
    EXPECT_EQ(table.rows[1][1].date(), mPrint::GetEmptyDate());
    EXPECT_THAT(
        data.GetListTableData(u"Vehicles"_s),
        ElementsAre(u"Inspection (date)"_s, u"IsStrong (boolean)"_s, u"Plate (text)"_s, u"Power (number)"_s));
}

TEST(FormData, ATableWithoutRowsIsNone)
{
    // An empty list is refused and leaves no table behind, not even its columns.
    cFormData data{iQueryContext()};
    EXPECT_FALSE(data.SetTableData(u"Vehicles"_s, vehicleFields, std::vector<Vehicle>()));
    EXPECT_EQ(data.Table(u"Vehicles"_s), nullptr);
    EXPECT_TRUE(data.GetListTableData(u"Vehicles"_s).isEmpty());
}

TEST(FormData, MenusListTheDocumentBeforeTheFirm)
{
    cFormData data{iQueryContext()};
    data.firmData.define(u"Firma_Name"_s, u"Huber"_s);
    EXPECT_THAT(data.GetListGlobalData(), ElementsAre(u"Firma_Name (text)"_s));
    data.SetDocumentData(vehicleFields, Vehicle{u"M-PH 271"_s});
    // Replaces the text of the same name: Plate is listed once, now as a number. The separator
    // appears only when there are values of the document before those of the firm.
    data.SetDocumentValue(u"Plate"_s, 3);
    EXPECT_THAT(data.GetListGlobalData(),
                ElementsAre(u"Inspection (date)"_s, u"IsStrong (boolean)"_s, u"Plate (number)"_s,
                            u"Power (number)"_s, u"--"_s, u"Firma_Name (text)"_s));
}
