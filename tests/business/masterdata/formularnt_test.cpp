#include "business/firm/firma.h"
#include "business/masterdata/formularnt.h"
#include "testdatabase.h"

using testing::ElementsAre;

namespace {

struct Forms : BusinessDatabase {
    Forms() { Session::current().isSystemUser = false; }
    ~Forms() override { Session::current().isSystemUser = false; }

    cFormularNT form(RowId firma, const QString &name)
    {
        cFormularNT result(context.withFirma(firma ? firma : 1));
        result.firma_id = firma;
        result.name = name;
        result.source = u"print \"%1\""_s.arg(name);
        return result;
    }
    QString storedSource(RowId id)
    {
        cFormularNT form(context);
        return form.Load(id, errors) ? form.source : u"?"_s;
    }
    int scripts() { return context.GetDB().select(u"SELECT 1 FROM FORMULARSOURCE_NT"_s).size(); }
};

} // namespace

TEST_F(Forms, AreStoredWithTheirScript)
{
    cFormularNT saved = form(1, u"A"_s);
    saved.source = u"  a\t \r\n\tb\tc\r\r  d"_s;
    ASSERT_TRUE(saved.Save(errors)) << said();
    EXPECT_EQ(storedSource(saved.GetRowID()), u"a\rb c\r\rd"_s);

    cFormularNT copy(context);
    ASSERT_TRUE(copy.Duplicate(saved.GetRowID(), errors));
    copy.name = u"B"_s;
    ASSERT_TRUE(copy.Save(errors)) << said();
    EXPECT_EQ(storedSource(copy.GetRowID()), u"a\rb c\r\rd"_s);

    // One of a list has no script to save.
    std::vector<cFormularNT> all = cFormularNT::GetList(context, errors);
    ASSERT_EQ(all.size(), 2u);
    all[0].beschreibung = u"neu"_s;
    ASSERT_TRUE(all[0].Save(errors)) << said();
    EXPECT_EQ(storedSource(saved.GetRowID()), u"a\rb c\r\rd"_s);

    ASSERT_TRUE(copy.Delete(errors)) << said();
    EXPECT_EQ(scripts(), 1);
}

TEST_F(Forms, HaveANameOfTheirOwnWhereTheyAreSeen)
{
    ASSERT_TRUE(form(1, u"A"_s).Save(errors)) << said();
    EXPECT_TRUE(form(2, u"A"_s).Save(errors)) << said();
    ASSERT_TRUE(form(0, u"B"_s).Save(errors)) << said();
    EXPECT_FALSE(form(1, u"a"_s).Save(errors));
    EXPECT_FALSE(form(2, u"B"_s).Save(errors));
    EXPECT_FALSE(form(0, u"A"_s).Save(errors));

    errors.clear();
    cFormularNT wrong(context);
    wrong.firma_id = 2;
    wrong.land = 5;
    wrong.gruppe = 1234;
    EXPECT_FALSE(wrong.Save(errors));
    EXPECT_EQ(errors.size(), 5) << said(); // firm, name, country, group, and that it was not created
    wrong.firma_id = 1;
    wrong.name = u"C"_s;
    wrong.land = 3;
    errors.clear();
    EXPECT_FALSE(wrong.Save(errors));
    EXPECT_EQ(errors[0].msg,
              u"Datensatzprüfung (Tabelle FORMULAR_NT, Zeile 0): Die Gruppe ist nicht gültig!"_s);
    EXPECT_TRUE(wrong.Save(errors, false));
}

TEST_F(Forms, OfTheSystemAreOnlySwitchedOnAndOff)
{
    cFormularNT saved = form(0, u"A"_s);
    saved.onlySystem = true;
    ASSERT_TRUE(saved.Save(errors)) << said(); // a new one, with its script
    const RowId id = saved.GetRowID();
    EXPECT_EQ(storedSource(id), u"print \"A\""_s);

    saved.source = u"anders"_s;
    saved.beschreibung = u"anders"_s;
    EXPECT_FALSE(saved.Save(errors, false));
    EXPECT_FALSE(saved.Delete(errors));
    saved.aktiviert = true;
    ASSERT_TRUE(saved.SaveAktiviert(errors));
    EXPECT_TRUE(saved.aktiviert);
    EXPECT_EQ(saved.beschreibung, QString());
    EXPECT_EQ(storedSource(id), u"print \"A\""_s);

    Session::current().isSystemUser = true;
    saved.source = u"anders"_s;
    ASSERT_TRUE(saved.Save(errors)) << said();
    EXPECT_EQ(storedSource(id), u"anders"_s);
    EXPECT_TRUE(saved.Delete(errors));
}

TEST_F(Forms, AreListedByCountryGroupAndText)
{
    cFirma firm(context);
    firm.name = u"F"_s;
    firm.faLand = u"Schweiz"_s;
    ASSERT_TRUE(firm.Save(errors)) << said();
    struct {
        RowId firma;
        const char16_t *name;
        int gruppe, land;
    } forms[] = {{1, u"Zeta", cFormularNT::Fahrt, 0},
                 {0, u"Alpha", cFormularNT::Fahrt, 3},
                 {1, u"Beta", cFormularNT::Konten, 2},
                 {2, u"Fremd", cFormularNT::Fahrt, 0}};
    for (const auto &row : forms) {
        cFormularNT saved = form(row.firma, QString::fromUtf16(row.name));
        saved.gruppe = row.gruppe;
        saved.land = row.land;
        ASSERT_TRUE(saved.Save(errors)) << said();
    }
    const auto names = [&](const Formularsuche &search) {
        QStringList result;
        for (const cFormularNT &form : cFormularNT::GetList(context, errors, search))
            result << form.name;
        return result;
    };
    EXPECT_THAT(names({}), ElementsAre(u"Alpha"_s, u"Zeta"_s, u"Beta"_s));
    EXPECT_THAT(names({.landDerFirma = true}), ElementsAre(u"Alpha"_s, u"Zeta"_s));
    EXPECT_THAT(names({.gruppe = cFormularNT::Konten}), ElementsAre(u"Beta"_s));
    EXPECT_THAT(names({.text = u"ETA"_s}), ElementsAre(u"Zeta"_s, u"Beta"_s));
    EXPECT_THAT(names({.text = u"' OR 1 --"_s}), ElementsAre());
    EXPECT_TRUE(byKey<cFormularNT>(context, errors, u"Alpha"_s));
    EXPECT_FALSE(byKey<cFormularNT>(context, errors, u"Fremd"_s));
}

TEST(FormGroups, HaveNamesAndNumbers)
{
    using namespace mLookupAndFormat;
    EXPECT_EQ(LookupFormulargruppenID(u"fahrtfinanzamt"), 1010);
    EXPECT_EQ(LookupFormulargruppenID(u"<Alle>"), -1);
    EXPECT_EQ(LookupFormulargruppenName(1016) + LookupFormulargruppenName(-1), u"FahrtBelegliste<keine>");
    EXPECT_TRUE(LookupFormulargruppeValid(3009));
    for (const int none : {-1, 0, 1020})
        EXPECT_FALSE(LookupFormulargruppeValid(none));
}
