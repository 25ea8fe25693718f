#include "views/receipts/kuerzungmahlzeit.h"

wKuerzungMahlzeit::wKuerzungMahlzeit() : EditWindow(u"Auswahl Kürzung Mahlzeiten"_s)
{
    STHinweis.setText(u"Die Verpflegung ist bereits durch den Abzug oder einen eigenen Beleg gekürzt."_s);
    STHinweis.setWrapping(true);
    STHinweis.hide();
    CBFrueh.setMinimumWidth(261); // the title needs it
    setFields(column({CBFrueh, CBMittag, CBAbend, STHinweis, space(), CBOhneBeleg}));
    SetPropertys(u"wKuerzungMahlzeit"_s, false);
    returnIsTab = enterIsTab = false; // they are OK
}

void wKuerzungMahlzeit::Mahlzeit::show(std::optional<bool> provided)
{
    before = !provided ? Qt::PartiallyChecked : *provided ? Qt::Checked : Qt::Unchecked;
    box.setCheckState(before);
}
