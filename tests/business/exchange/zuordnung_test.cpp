#include "business/exchange/zuordnung.h"
#include "testdatabase.h"

struct ExportFields : BusinessDatabase {};

// The stored columns are numbers. Where one is missing, its field is none of today's.
TEST_F(ExportFields, KeepTheirOrder)
{
    cExport definition(context);
    definition.bereich = u"Belege"_s;
    definition.zuordnung = u"Datum\\7\\BETRAG\\3\\Belegtext\\-1\\Unbekannt\\0"_s;
    EXPECT_EQ(exportedFields(definition), (QStringList{u"Betrag"_s, u"Datum"_s}));
    EXPECT_FALSE(hasAllColumns(definition));

    setExportedFields(definition, {u"Notiz"_s, u"Firma_id"_s});
    EXPECT_TRUE(hasAllColumns(definition));
    EXPECT_TRUE(definition.zuordnung.startsWith(u"Firma_id\\1\\Datum\\-1\\"_s));
    EXPECT_EQ(exportedFields(definition), (QStringList{u"Notiz"_s, u"Firma_id"_s}));

    definition.bereich = u"Unbekannt"_s;
    EXPECT_FALSE(hasAllColumns(definition));
}
