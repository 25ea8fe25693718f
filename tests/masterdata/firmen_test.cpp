#include "core/edition.h"
#include "masterdata.h"
#include "masterdata/firmabearbeiten.h"
#include "masterdata/firmenverwaltung.h"
#include "records/konto.h"
#include "records/vorgaben.h"
#include "records/waehrung.h"

using testing::ElementsAre;

namespace {

struct Firmen : Masterdata {
    std::unique_ptr<wFirmenverwaltung> firms;

    Firmen() { addEditor(Content::Firmen, editFirma); }
    ~Firmen() override
    {
        firms.reset();
        wContentWindow::SchliesseFirmaFenster(0);
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        setEdition(Edition::Tollwick);
    }

    wFirmenverwaltung &list(int selected = -1)
    {
        firms = std::make_unique<wFirmenverwaltung>();
        firms->show();
        firms->LBFirmen.setListIndex(selected);
        return *firms;
    }
    cFirma stored(RowId id)
    {
        cFirma firma(context);
        EXPECT_TRUE(firma.Load(id, errors)) << said();
        return firma;
    }
    cFirma change(RowId id, const std::function<void(cFirma &)> &change)
    {
        cFirma firma = stored(id);
        change(firma);
        EXPECT_TRUE(firma.Save(errors)) << said();
        return firma;
    }
    qint64 countOf(const QString &table)
    {
        return context.GetDB().select(u"SELECT COUNT(*) FROM "_s + table).first().value(0).toLongLong();
    }
    void edit(RowId id, const std::function<void(wFirmabearbeiten &)> &act)
    {
        const InModal<wFirmabearbeiten> editor(act);
        openEditor(Content::Firmen, iQueryContext(), id, nullptr);
    }
};

} // namespace

TEST_F(Firmen, ANewFirmIsOpenAndReadyToUse)
{
    wFirmenverwaltung &window = list();
    EXPECT_TRUE(window.CBAdd.isEnabled());
    EXPECT_FALSE(window.PBOeffnen.isEnabled() || window.PBBearbeiten.isEnabled() ||
                 window.CBDuplicate.isEnabled() || window.CBDelete.isEnabled());
    const InModal<wFirmabearbeiten> editor([&](wFirmabearbeiten &editor) {
        EXPECT_EQ(editor.windowTitle(), u"Neue Firma"_s);
        EXPECT_EQ(editor.Firma.PMLand.currentText(), u"Schweiz"_s);
        EXPECT_TRUE(editor.Firma.PMBundesland.isEnabled());
        type(editor, u"Seetal Bau AG"_s);
        picture(editor, u"firma-neu"_s);
        editor.PBOK.click();
    });
    window.CBAdd.click();
    EXPECT_THAT(messages(), ElementsAre());
    ASSERT_EQ(questions.size(), 1); // whether the template is taken over
    EXPECT_FALSE(window.isVisible());

    const auto opened = wContentWindow::ofFirma(2);
    ASSERT_EQ(opened.size(), 1);
    EXPECT_EQ(opened[0]->windowTitle(), u"Seetal Bau AG"_s);
    const iQueryContext firm = opened[0]->CreateQueryContext();
    const cFirma firma = stored(2);
    EXPECT_EQ(firma.faLand, u"Schweiz"_s);
    EXPECT_EQ(firma.faBundesland, u"Keine Angabe"_s);
    EXPECT_EQ(firma.wjBegin, QDate(mDateTime::GetCurrentDate().year(), 1, 1));
    EXPECT_EQ(iCurrentFirm(firm).GetStandardWaehrung()->name, u"Schweizer Franken"_s);
    EXPECT_TRUE(iCurrentFirm(firm).GetVorgaben());
    EXPECT_GT(::list<cKonto>(firm, errors).size(), 10u);
}
