#include "business/firm/currentfirm.h"
#include "business/firm/vorgaben.h"
#include "testdatabase.h"

using Defaults = BusinessDatabase;

TEST_F(Defaults, StartWithTheirInitialValues)
{
    Database &database = context.GetDB();
    database.execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id) VALUES (1, '007'), (2, '008')"_s);
    database.execute(u"INSERT INTO REISEVORLAGE (Firma_id, Vorlagetext) VALUES (1, 'Kunde')"_s);
    cVorgaben vorgaben(context);
    vorgaben.firma_id = 1;
    vorgaben.fahrtenbuchAllg.fahrerPersNr = u"007"_s;
    vorgaben.reisekostenAllg.fahrerPersNr = u"008"_s;  // of nobody
    vorgaben.fahrtenbuchAllg.vorlageText = u"Kunde"_s; // is a template of trips
    vorgaben.reisekostenAllg.vorlageText = u"Kunde"_s;
    vorgaben.reisekostenAllg.startDatum = cVorgabenAllgemein::AnkunftDerLetzten;
    vorgaben.reisekostenBericht.SetBerichtAuswahl({true, false, true});
    ASSERT_TRUE(vorgaben.Save(errors)) << said();
    const auto loaded = one<cVorgaben>(context, errors, {});
    ASSERT_TRUE(loaded && loaded->Save(errors)) << said();
    ASSERT_TRUE(loaded->Load(loaded->GetRowID(), errors)) << said();
    EXPECT_EQ(loaded->fahrtenbuchAllg.fahrerPersNr, u"007"_s);
    EXPECT_EQ(loaded->reisekostenAllg.fahrerPersNr, QString());
    EXPECT_EQ(loaded->fahrtenbuchAllg.vorlageText, QString());
    EXPECT_EQ(loaded->reisekostenAllg.vorlageText, u"Kunde"_s);
    EXPECT_EQ(loaded->reisekostenAllg.startDatum, cVorgabenAllgemein::AnkunftDerLetzten);
    EXPECT_TRUE(loaded->reisekostenAllg.brummiRegel);
    EXPECT_EQ(loaded->reisekostenBericht.standardBericht, u"1;0;1"_s);
    EXPECT_EQ(loaded->reisekostenBericht.GetBerichtAuswahl(), QList<bool>({true, false, true}));

    // Whoever asks for the firm's defaults gets the saved ones.
    EXPECT_TRUE(iCurrentFirm(context).GetVorgaben()->reisekostenAllg.brummiRegel);
    loaded->reisekostenAllg.brummiRegel = false;
    ASSERT_TRUE(loaded->Save(errors));
    EXPECT_FALSE(iCurrentFirm(context).GetVorgaben()->reisekostenAllg.brummiRegel);

    // Another user was faster: what he chose holds from now on.
    execute(u"UPDATE VORGABEN SET AL_RK_BrummiRegel = 1, _version = _version + 1"_s);
    EXPECT_FALSE(loaded->Save(errors));
    EXPECT_TRUE(iCurrentFirm(context).GetVorgaben()->reisekostenAllg.brummiRegel);

    loaded->SetBlank();
    EXPECT_TRUE(loaded->fahrtenbuchAllg.fahrerPersNr.isEmpty());
    EXPECT_TRUE(loaded->reisekostenAllg.frageExportMark);
    EXPECT_TRUE(loaded->fahrtenbuchBericht.GetBerichtAuswahl().isEmpty());
}
