#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "business/firm/vorgaben.h"
#include "business/firm/waehrung.h"
#include "core/treelist.h"
#include "testdatabase.h"

#include <QTemporaryDir>

using CurrentFirm = BusinessDatabase;

TEST_F(CurrentFirm, AnswersFromItsRecordsOrWithNothing)
{
    Session::current().showErrors = [](const ErrorList &) { FAIL(); }; // a getter opens no window
    cFirma firma(context);
    firma.name = u"Muster AG"_s;
    firma.faLand = u"Schweiz"_s;
    firma.waehrung = u"CHF"_s;
    firma.ustIDNummer = u"CHE-1"_s;
    firma.wjBegin = {2019, 7, 15};
    ASSERT_TRUE(firma.Save(errors)) << said();
    execute(
        u"INSERT INTO WAEHRUNG (Firma_id, ISOCode, Name, Zeichen, Kurs, Faktor) VALUES (1, 'CHF', 'Franken', 'Fr.', 1, 1)"_s);

    const iCurrentFirm known(context), unknown(context.withFirma(99));
    EXPECT_EQ(known.GetObject(), iCurrentFirm(context).GetObject()); // shared
    EXPECT_EQ(known.GetUStID(), u"CHE-1"_s);
    EXPECT_TRUE(known.GetUStPflicht());
    EXPECT_EQ(known.GetLandID(), 3);
    EXPECT_EQ(known.GetStandardCurrencyName(), u"Franken"_s);
    EXPECT_EQ(known.GetStandardCurrencySymbol(), u"Fr."_s);
    EXPECT_EQ(known.GetStandardCurrencyID(), 1);
    cWaehrung franc(context);
    ASSERT_TRUE(franc.Load(1, errors)) << said();
    franc.name = u"Schweizer Franken"_s;
    ASSERT_TRUE(franc.Save(errors)) << said();
    EXPECT_EQ(known.GetStandardCurrencyName(), u"Schweizer Franken"_s);
    EXPECT_EQ(known.GetDateFirstYearBegin(), QDate(2019, 7, 1));
    EXPECT_EQ(known.ToString(), u"cCurrentFirmInfo ZR fid:1 uid:0"_s);
    EXPECT_TRUE(known.Load(errors)) << said();
    EXPECT_TRUE(known.GetVorgaben()->reisekostenAllg.brummiRegel); // none are stored yet

    EXPECT_EQ(unknown.GetLandID(), -1);
    EXPECT_FALSE(unknown.GetUStPflicht());
    EXPECT_EQ(unknown.GetStandardCurrencyID(), 0);
    EXPECT_FALSE(unknown.Load(errors));
    EXPECT_THAT(reasons(), testing::IsEmpty()); // the database's own
}

TEST_F(CurrentFirm, SaysWhatItLacks)
{
    execute(u"INSERT INTO FIRMA (_rowid, Name, Waehrung) VALUES (1, 'Muster AG', 'CHF')"_s);
    const iCurrentFirm firm(context);
    EXPECT_FALSE(firm.Load(errors));
    EXPECT_THAT(reasons(), testing::ElementsAre(u"Fehler beim Laden der Standardwährung!"_s));
    execute(u"ALTER TABLE VORGABEN RENAME TO AWAY"_s);
    execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode) VALUES (1, 'CHF')"_s);
    EXPECT_FALSE(firm.Load(errors));
    EXPECT_EQ(reasons().last(), u"Fehler beim Laden der Vorgaben!"_s);
    EXPECT_TRUE(firm.GetVorgaben());
}

TEST_F(CurrentFirm, NoticesWhatOtherProgramsWrite)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"Firma.sdb"_s);
    Session::current().business = Database::open(path, {}, Database::Create, errors);
    ASSERT_TRUE(mOpenDatabase::CreateTablesSQLite(context.GetDB(), errors)) << said();
    execute(u"INSERT INTO FIRMA (_rowid, Name) VALUES (1, 'Eins')"_s);
    const iCurrentFirm firm(context);
    EXPECT_EQ(firm.GetName(), u"Eins"_s);
    const auto other = Database::open(path, {}, Database::ReadWrite, errors);
    ASSERT_TRUE(other && other->execute(u"UPDATE FIRMA SET Name = 'Zwei'"_s)) << said();
    EXPECT_EQ(firm.GetName(), u"Zwei"_s);
}

TEST_F(CurrentFirm, HasItsOwnTreeOfAccountTypes)
{
    const iCurrentFirm firm(context);
    const cTreeList &root = firm.GetKontoTypHierarchy();
    EXPECT_EQ(&firm.GetKontoTypHierarchy(), &root);
    EXPECT_NE(&iCurrentFirm(context).GetKontoTypHierarchy(), &root);
    QStringList types;
    for (const auto &type : root.children())
        types << u"%1 %2 %3"_s.arg(type->itemTag.toInt()).arg(type->itemText).arg(type->itemCheck);
    EXPECT_EQ(types, (QStringList{u"1 Belegarten 1"_s, u"2 Zahlungsarten 1"_s, u"3 Reisekosten 0"_s,
                                  u"4 Sonstige 1"_s}));
}
