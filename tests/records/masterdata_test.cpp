#include "records/konto.h"
#include "records/kostenstelle.h"
#include "records/reisevorlage.h"
#include "records/steuersatz.h"
#include "records/textbaustein.h"
#include "records/vorgaben.h"
#include "records/waehrung.h"
#include "testdatabase.h"

using MasterData = BusinessDatabase;

TEST_F(MasterData, DefaultsStartWithTheirInitialValues)
{
    cVorgaben vorgaben(context);
    vorgaben.firma_id = 1;
    vorgaben.fahrtenbuchAllg.fahrerPersNr = u"007"_s;
    vorgaben.reisekostenBericht.SetBerichtAuswahl({true, false, true});
    ASSERT_TRUE(vorgaben.Save(errors)) << said();
    const auto loaded = one<cVorgaben>(context, errors, {});
    ASSERT_TRUE(loaded) << said();
    EXPECT_EQ(loaded->fahrtenbuchAllg.fahrerPersNr, u"007"_s);
    EXPECT_TRUE(loaded->reisekostenAllg.brummiRegel);
    EXPECT_EQ(loaded->reisekostenBericht.standardBericht, u"1;0;1"_s);
    EXPECT_EQ(loaded->reisekostenBericht.GetBerichtAuswahl(), QList<bool>({true, false, true}));
    loaded->SetBlank();
    EXPECT_TRUE(loaded->fahrtenbuchAllg.fahrerPersNr.isEmpty());
    EXPECT_TRUE(loaded->reisekostenAllg.frageExportMark);
    EXPECT_TRUE(loaded->fahrtenbuchBericht.GetBerichtAuswahl().isEmpty());
}
