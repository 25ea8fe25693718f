/*
 * Holds the table of the panes below the navigator and fills the one about user, firm and
 * database. The table serves both the buttons and the opening of a pane, so a further pane needs
 * an entry here and a value in DetailTyp.
 */
#include "mainwindow/infopanes.h"

#include "business/users/currentuser.h"
#include "database/opendatabase.h"
#include "mainwindow/infopalette.h"

// The table needs plain function pointers of one type, and this gives each pane class a function
// that returns the common base.
template <class Pane>
static std::unique_ptr<cContentControl> createPane()
{
    return std::make_unique<Pane>();
}

const std::vector<InfoPane> &infoPanes()
{
    static const std::vector<InfoPane> panes{
        {DetailTyp::Allgemein, u"documentinfo"_s, u"Allgemeine Informationen"_s, u"Info"_s,
         createPane<cInfoSitzungControl>},
        {DetailTyp::Salden, u"office-chart-bar"_s, u"Summen"_s, u"Summen"_s, createPane<cInfoPaletteControl>},
    };
    return panes;
}

cInfoSitzungControl::cInfoSitzungControl()
{
    for (bLabel *text : {&STBenutzer, &STFirma, &STWaehrung, &STDatenbank})
        text->setWrapping(true);
    setLayout(column({form({{u"Benutzer:"_s, fill(STBenutzer)},
                            {u"Firma:"_s, fill(STFirma)},
                            {u"Währung:"_s, fill(STWaehrung)},
                            {u"Datenbank:"_s, fill(STDatenbank)}}),
                      stretch()}));
    layout()->setContentsMargins(12, 8, 12, 8);
}

void cInfoSitzungControl::SyncPane()
{
    const cContentViewContainer *page = content();
    const auto show = [](bLabel &place, const QString &text) {
        // A dash marks a missing value, while the tooltip gets the empty text and so doesn't
        // appear.
        place.setText(text.isEmpty() ? u"-"_s : text);
        place.setToolTip(text);
    };
    show(STBenutzer, currentUser().benutzername);
    // Firm and currency come from the page and are dashes without one.
    show(STFirma, page ? page->CurrentFirm().GetName() : QString());
    show(STWaehrung, page ? page->CurrentFirm().GetStandardCurrencyISOCode() : QString());
    show(STDatenbank, mOpenDatabase::GetBusinessDBIdent());
}
