#include "business/exchange/export.h"
#include "business/exchange/import.h"
#include "testdatabase.h"

namespace {
struct Definitions : BusinessDatabase {
    ~Definitions() override { Session::current().isSystemUser = false; }
    QString stored(const QString &column, const QString &table)
    {
        return context.GetDB().select(u"SELECT %1 FROM %2"_s.arg(column, table)).first().value(0).toString();
    }
};
} // namespace

TEST_F(Definitions, ArePackedIntoOneColumn)
{
    cImport import(context);
    import.name = u"Fahrten"_s;
    EXPECT_EQ(import.value(u"Import").toString().size(), 186);
    EXPECT_TRUE(import.value(u"Import").toString().startsWith(u"000021000000000005false000000000000000001"));
    import.bereich = u"Fahrten"_s;
    import.sepFeld = cImport::Semikolon;
    import.zuordnung = u"Datum\\0\\Ort\\-1"_s;
    import.xmlBelege = false;
    ASSERT_TRUE(import.Save(errors)) << said();
    cImport loaded(context);
    ASSERT_TRUE(loaded.Load(import.GetRowID(), errors));
    EXPECT_EQ(loaded.sepFeld, 2);
    EXPECT_EQ(loaded.startZeile, 1);
    EXPECT_EQ(loaded.zuordnung, import.zuordnung);
    EXPECT_FALSE(loaded.xmlBelege);
    loaded.SetBlank();
    EXPECT_TRUE(loaded.xmlBelege);

    // Missing items are empty ones, surplus items go with the next save.
    loaded.setValue(u"Import", mString::ArrayToCLOB({u"Fahrer"_s, u"JA"_s}));
    EXPECT_EQ(loaded.bereich, u"Fahrer"_s);
    EXPECT_TRUE(loaded.onlySystem);
    EXPECT_EQ(loaded.startZeile, 0);
    EXPECT_FALSE(loaded.xmlBelege);

    cExport output(context);
    output.name = u"Buchungen"_s;
    output.bereich = u"Buchungen"_s;
    output.buText = u"Notiz"_s;
    ASSERT_TRUE(output.Save(errors)) << said();
    EXPECT_EQ(mString::CLOBToArray(stored(u"Export"_s, u"EXPORT"_s)).size(), 16);
    EXPECT_EQ(mString::CLOBToArray(stored(u"Export"_s, u"EXPORT"_s)).last(), u"Notiz"_s);
}

TEST_F(Definitions, AreChecked)
{
    cImport wrong(context);
    wrong.sepFeld = 3;
    wrong.sepSatz = -1;
    EXPECT_FALSE(wrong.Save(errors));
    EXPECT_EQ(errors.size(), 5); // with that it was not created

    errors.clear();
    cImport system(context);
    system.name = u"A"_s;
    system.bereich = u"Fahrer"_s;
    system.onlySystem = true;
    ASSERT_TRUE(system.Save(errors)) << said();
    EXPECT_FALSE(system.Save(errors));
    EXPECT_FALSE(system.Delete(errors));
    EXPECT_EQ(errors.last().msg,
              u"Datensatzprüfung (Tabelle IMPORT, Zeile 1): Eine Systemdefinition kann mit den "
              "aktuellen Benutzerrechten nicht gelöscht werden!"_s);
    Session::current().isSystemUser = true;
    EXPECT_TRUE(system.Save(errors));
    EXPECT_TRUE(system.Delete(errors));
}

TEST(Separators, AreWhatTheirCodesStandFor)
{
    using D = cTextDefinition;
    EXPECT_EQ(D::SeparatorFeldGetValue(D::Tabulator) + D::SeparatorFeldGetValue(D::Semikolon), u"\t;");
    EXPECT_EQ(D::SeparatorSatzGetValue(D::CRLF), u"\r\n");
    EXPECT_EQ(D::TextQuoteGetValue(D::Ohne) + D::TextQuoteGetValue(D::Doppelt), u"\"");
    EXPECT_EQ(D::SeparatorFeldGetValue(3) + D::SeparatorSatzGetValue(-1) + D::TextQuoteGetValue(3),
              QString());
}
