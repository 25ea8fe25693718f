#include "views/masterdata/assistblz.h"

wAssistBlz::wAssistBlz(const PickerCall &call, Country land)
    : PickerWindowBase(call, u"wAssistBlz1"_s, u"Bank auswählen"_s,
                       std::make_unique<RecordRows<cBlz>>(
                           describedColumns<cBlz>({{u"BC"_s, u"20%"_s, &cBlz::blz},
                                                   {u"Bank"_s, u"36%"_s, &cBlz::bezeichnung},
                                                   {u"BIC"_s, 0, &cBlz::bic},
                                                   {u"Plz"_s, u"14%"_s, &cBlz::plz},
                                                   {u"Ort"_s, u"30%"_s, &cBlz::ort}})))
{
    cMenuList countries;
    for (const QString &country : countryNames())
        countries.AddRow(country);
    PMLand.SetList(countries);
    PMLand.SelectItem(int(land) - 1);
    PMLand.NewChange = [this] { load(); };
    PMLand.setToolTip(u"Auswahl des Landes für die BLZ-Liste"_s);
    SFSuche.setPlaceholderText(u"Textsuche (Blz, Bank, Plz, Ort)"_s);
    placeControls(PMLand);
    LBBrowser.NewChange = {}; // the text that was typed is an answer, too
    keepsSorting = false;
    opensAtField = true;
    setMinimumSize(620, 330);
}

std::optional<cBlz> wAssistBlz::chooseBank()
{
    choose();
    if (!accepted)
        return {};
    const int row = LBBrowser.ListIndex();
    return row < 0 ? cBlz{.blz = SFSuche.text()} : banks()[row];
}

RowId wAssistBlz::readRows(const QString &text, ErrorList &errors)
{
    banks().assign(cBlz::GetList(errors, text, Country(PMLand.ListIndex() + 1)));
    return 0;
}
