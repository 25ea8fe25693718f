#include "mainwindow/infopanes.h"

#include "business/users/currentuser.h"
#include "database/database.h"
#include "mainwindow/infopalette.h"

#include <QFileInfo>

template <class Pane>
static std::unique_ptr<cContentControl> createPane()
{
    return std::make_unique<Pane>();
}

const std::vector<InfoPane> &infoPanes()
{
    static const std::vector<InfoPane> panes{
        {DetailTyp::Allgemein, u"documentinfo"_s, u"Allgemeine Informationen"_s,
         createPane<cInfoSitzungControl>},
        {DetailTyp::Salden, u"office-chart-bar"_s, u"Summen"_s, createPane<cInfoPaletteControl>},
    };
    return panes;
}

cInfoSitzungControl::cInfoSitzungControl()
{
    for (bLabel *text : {&LDatenbank, &LBenutzer, &LFirma, &LWaehrung})
        text->setWrapping(true);
    setLayout(column({form({{u"Datenbank"_s, fill(LDatenbank)},
                            {u"Benutzer"_s, fill(LBenutzer)},
                            {u"Firma"_s, fill(LFirma)},
                            {u"Währung"_s, fill(LWaehrung)}}),
                      stretch()}));
    layout()->setContentsMargins(12, 8, 12, 8);
}

void cInfoSitzungControl::SyncPane()
{
    const cContentViewContainer *page = content();
    if (!page)
        return;
    const iCurrentFirm firm = page->CurrentFirm();
    const QString path = page->CreateQueryContext().GetDB().path();
    LDatenbank.setText(QFileInfo(path).completeBaseName());
    LDatenbank.setToolTip(path);
    LBenutzer.setText(currentUser().benutzername);
    LFirma.setText(firm.GetName());
    LWaehrung.setText(firm.GetStandardCurrencyISOCode());
}
