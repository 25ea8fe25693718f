#include "views/masterdata/assistblz.h"

wAssistBlz::wAssistBlz(const PickerCall &call, Country land)
    : PickerWindowBase(call, u"wAssistBlz1"_s, u"Bank auswählen"_s,
                       std::make_unique<RecordRows<cBlz>>(describedColumns<cBlz>(
                           {{u"BC"_s, u"20%"_s, &cBlz::blz},
                            {u"Bank"_s, u"36%"_s, &cBlz::bezeichnung},
                            {.name = u"BIC"_s, .width = u"20%"_s, .cell = &cBlz::bic, .isOptional = true},
                            {u"Plz"_s, u"14%"_s, &cBlz::plz},
                            {u"Ort"_s, u"30%"_s, &cBlz::ort}})))
{
    cMenuList countries;
    for (const QString &country : countryNames())
        countries.AddRow(country);
    PMLand.SetList(countries);
    PMLand.SelectItem(int(land) - 1);
    PMLand.NewChange = [this] { load(); };
    placeControls(PMLand);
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

int wAssistBlz::readRows(const QString &text, ErrorList &errors)
{
    banks().assign(cBlz::GetList(errors, text, Country(PMLand.ListIndex() + 1)));
    return -1;
}
