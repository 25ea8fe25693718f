#include "views/masterdata/kontenplanauswahl.h"

#include <QHeaderView>

wKontenplanAuswahl::wKontenplanAuswahl() : EditWindow(u"Kontenplan wählen"_s)
{
    plaene.assign({u"Kontenplan SKR03"_s, u"Kontenplan SKR04"_s, u"Kontenplan Andere"_s});
    LBAuswahl.horizontalHeader()->hide();
    LBAuswahl.setMultiple(false);
    LBAuswahl.requiresSelection = true;
    LBAuswahl.reload();
    LBAuswahl.NewDoubleClick = [this](const Mouse &) { PBOK.click(); };
    LBAuswahl.setMinimumSize(300, 80);
    STInfo.setText(
        u"Alle Konten werden auf die Standardvorgaben des ausgewählten Kontenplans zurückgesetzt!"_s);
    STInfo.setWrapping(true);
    setFields(column({fill(LBAuswahl), group(u"Hinweis:"_s, {STInfo})}));
    returnIsTab = enterIsTab = false; // they are OK
    LBAuswahl.setFocus();
}

std::optional<Kontenplan::Standard> wKontenplanAuswahl::choose()
{
    return ask() ? std::optional(Kontenplan::Standard(LBAuswahl.ListIndex())) : std::nullopt;
}
