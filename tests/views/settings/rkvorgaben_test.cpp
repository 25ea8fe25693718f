#include "views/settings/rkvorgaben.h"

#include "business/trips/trips.h"
#include "core/edition.h"
#include "support/page.h"
#include "views/pickers/auswahlen.h"
#include "views/templates/vorlagenverwaltung.h"
#include "views/vehicles/fahrerbearbeiten.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Defaults : PagesOf<Trips> {
    Defaults()
    {
        cVorgaben defaults(context); // as an older firm has them: nobody has chosen the reports
        defaults.firma_id = 1;
        EXPECT_TRUE(defaults.Save(errors)) << said();
    }
    wRKVorgaben &open() { return PagesOf::open<wRKVorgaben>(Content::Vorgaben); }
    QString stored(const QString &column)
    {
        return selected(u"SELECT %1 FROM VORGABEN"_s.arg(column)).first();
    }
    void changeElsewhere()
    {
        execute(u"UPDATE VORGABEN SET AL_RK_StartDatum = 2, _version = _version + 1"_s);
        changedEverything(1);
    }
};

} // namespace

TEST_F(Defaults, HaveThePanesOfEditionAndCountry)
{
    const QString journeys = u"Fahrtenbuch"_s, trips = u"Reisekosten"_s, general = u"Allgemein"_s,
                  report = u"Bericht"_s;
    const struct {
        Edition edition;
        QString land;
        QStringList rows;
    } cases[] = {
        {Edition::Tollwick, u"Schweiz"_s, {journeys, general, trips, general, report}},
        {Edition::Tollwick, u"Deutschland"_s, {journeys, general}},
        {Edition::Zephon, u"Deutschland"_s, {journeys, general, report, trips, general, report}},
        {Edition::Zephon, u"Österreich"_s, {journeys, general, report, trips, general, report}},
        {Edition::Zephon, u"Schweiz"_s, {journeys, general, report}},
    };
    for (const auto &c : cases) {
        setEdition(c.edition);
        execute(u"UPDATE FIRMA SET FALand = ?"_s, {c.land});
        iCurrentFirm::ClearCache();
        userPref().clear(); // which pane was the last one
        wRKVorgaben &page = open();
        EXPECT_EQ(texts(page.panes.list(), 0), c.rows);
        EXPECT_TRUE(page.AllgemeinFB.isVisible());
        if (c.rows.size() > 3) {
            page.panes.list().setListIndex(int(c.rows.size()) - 2);
            EXPECT_EQ(page.AllgemeinRK.CBFrageBrummiRegel.isVisible(), c.land == u"Deutschland"_s);
        }
        picture(*window, u"vorgaben-%1-%2"_s.arg(int(c.edition)).arg(c.land));
    }
}

TEST_F(Defaults, OfSeveralPanesAreSavedTogether)
{
    wRKVorgaben &page = open();
    const InModal<wAssistFahrer> picker([](wAssistFahrer &window) { press(window, Qt::Key_Return); });
    page.AllgemeinFB.EFFahrer.open();
    EXPECT_EQ(page.AllgemeinFB.EFFahrer.text(), u"Anna Muster"_s);
    page.AllgemeinFB.RBNaechsterTag.click();
    EXPECT_TRUE(page.AllgemeinFB.CBFrageReiseBearbeiten.isChecked());
    page.AllgemeinFB.CBReiseBearbeiten.click();
    EXPECT_FALSE(page.AllgemeinFB.CBFrageReiseBearbeiten.isChecked()); // one or the other, or none

    press(page.panes.list(), Qt::Key_PageDown, Qt::ControlModifier); // not to the heading
    EXPECT_TRUE(page.AllgemeinRK.isVisible());
    page.AllgemeinRK.PMUebernachtung.SelectItem(u"Kombiniert"_s);
    page.panes.list().setListIndex(4);
    page.BerichtRK.CBBericht[6].click();
    EXPECT_EQ(stored(u"AL_FB_StandardFahrer"_s), u""_s);
    page.PBOK.click();
    EXPECT_THAT(messages(), IsEmpty());
    EXPECT_EQ(stored(u"AL_FB_StandardFahrer || AL_FB_StartDatum || AL_FB_ReiseBearbeiten"_s), u"P-111"_s);
    EXPECT_EQ(stored(u"AL_RK_StandardBerechnung || ' ' || AL_RK_StandardBericht"_s), u"2 1;1;1;1;1;1;0"_s);
    EXPECT_TRUE(page.mayClose());
    EXPECT_THAT(asked(), IsEmpty());

    wRKVorgaben &again = open(); // at the pane that was the last one
    EXPECT_TRUE(again.BerichtRK.isVisible());
    EXPECT_FALSE(again.BerichtRK.CBBericht[6].isChecked());
}

TEST_F(Defaults, AreNotChangedByALookAtThem)
{
    setEdition(Edition::Zephon);
    execute(u"UPDATE FIRMA SET FALand = 'Deutschland'"_s);
    iCurrentFirm::ClearCache();
    wRKVorgaben &page = open();
    for (int row = 0; row < page.panes.list().ListCount(); ++row)
        page.panes.list().setListIndex(row);
    page.panes.list().setListIndex(2);
    EXPECT_TRUE(page.BerichtFB.CBFrageDruckMark.isChecked());
    EXPECT_TRUE(page.BerichtFB.CBBericht[2].isChecked());
    EXPECT_TRUE(page.mayClose());
    EXPECT_THAT(asked(), IsEmpty());
    page.PBOK.click();
    EXPECT_EQ(stored(u"AL_FB_FrageDruckMark || AL_FB_DruckMark || ' ' || AL_FB_StandardBericht"_s),
              u"10 1;1;1"_s);
}

TEST_F(Defaults, AreKeptUntilTheUserDecides)
{
    wRKVorgaben &page = open();
    changeElsewhere(); // nothing was changed here yet
    page.panes.list().setListIndex(3);
    EXPECT_TRUE(page.AllgemeinRK.RBAnkunftLetzte.isChecked());

    page.AllgemeinRK.CBStartAdresse.click();
    changeElsewhere();
    EXPECT_TRUE(page.AllgemeinRK.CBStartAdresse.isChecked());
    answer = Answer::Cancel;
    EXPECT_FALSE(page.mayClose());
    EXPECT_EQ(questions.last().message, u"Möchten Sie Ihre Änderungen der Vorgaben sichern?"_s);
    page.CmdAction(cmd_update);
    EXPECT_TRUE(page.AllgemeinRK.CBStartAdresse.isChecked());
    answer = Answer::Ok;
    execute(u"UPDATE VORGABEN SET _version = _version + 1"_s);
    EXPECT_FALSE(page.mayClose()); // somebody else was faster
    EXPECT_EQ(messages().last(), u"Die Vorgaben konnten nicht gesichert werden!"_s);
    page.CmdAction(cmd_update);
    EXPECT_FALSE(page.AllgemeinRK.CBStartAdresse.isChecked());
    page.AllgemeinRK.CBStartAdresse.click();
    EXPECT_TRUE(page.mayClose());
    EXPECT_EQ(stored(u"AL_RK_StartAdresse"_s), u"1"_s);
}

TEST_F(Defaults, FollowTheirDriverAndTheirTemplate)
{
    execute(u"INSERT INTO FAHRTVORLAGE (_version, Firma_id, Vorlagetext) VALUES (1, 1, 'Kundin')"_s);
    execute(u"UPDATE VORGABEN SET AL_FB_StandardFahrer = 'P-1', AL_FB_StandardFahrt = 'Kundin'"_s);
    wRKVorgaben &page = open();
    page.AllgemeinFB.RBNaechsterTag.click(); // stays, although it isn't saved yet
    {
        const InModal<wFahrerBearbeiten> editor([](wFahrerBearbeiten &window) {
            window.EFPersNr.setText(u"P-2"_s);
            window.PBOK.click();
        });
        openEditor(Content::Fahrer, toEdit(Access::Fahrer, 1), context, 1, nullptr);
    }
    page.PBOK.click();
    {
        const InModal<wFaVorlageBearbeiten> editor([](wFaVorlageBearbeiten &window) {
            window.Vorlage.EFVorlage.setText(u"Messe"_s);
            window.PBOK.click();
        });
        openEditor(Content::Fahrtvorlagen, toEdit(Access::Fahrtvorlagen, 1), context, 1, nullptr);
    }
    page.AllgemeinFB.CBReiseBearbeiten.click();
    page.PBOK.click();
    EXPECT_THAT(messages(), IsEmpty());
    EXPECT_EQ(stored(u"AL_FB_StandardFahrer || AL_FB_StandardFahrt || AL_FB_StartDatum || "
                     "AL_FB_ReiseBearbeiten"_s),
              u"P-2Messe11"_s);
}

TEST_F(Defaults, AreMadeWhereAFirmHasNone)
{
    execute(u"DELETE FROM VORGABEN"_s);
    wRKVorgaben &page = open();
    EXPECT_THAT(messages(), ElementsAre(u"Die Vorgaben konnten nicht geladen werden!"_s));
    page.PBOK.click();
    EXPECT_EQ(selected(u"SELECT Firma_id FROM VORGABEN"_s), QStringList(u"1"_s));
}
