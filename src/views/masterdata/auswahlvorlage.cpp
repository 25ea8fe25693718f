#include "views/masterdata/auswahlvorlage.h"

wAuswahlVorlage::wAuswahlVorlage(const iQueryContext &firm, RowId original)
    : EditWindow(u"Vorlage auswählen"_s),
      Quellen(firm)
{
    StaticText1.setText(
        u"Bitte wählen Sie hier eine Vorlage für die neue Firma aus. Vorlagen enthalten z.B. Druckformulare, "
        "Steuersätze, Pauschalsätze sowie Definitionen für den Import/Export von Daten und vieles mehr.\n\n"
        "Ohne Vorlagenauswahl ist die neu angelegte Firma nicht sofort einsatzbereit, alle Stammdaten müssen "
        "in diesem Fall manuell angelegt werden."_s);
    StaticText1.setWrapping(true);
    Quellen.TVVorlagen.setMinimumSize(440, 250);
    Quellen.NewChange = [this] { PBOK.setEnabled(Quellen.source().has_value()); };
    Quellen.TVVorlagen.NewDoubleClick = [this](const Mouse &) { PBOK.click(); };
    setFields(column({StaticText1, fill(Quellen)}));
    SetPropertys(u"wAuswahlKontenplan"_s, false); // where users have placed it until now
    returnIsTab = enterIsTab = false;             // they are OK
    Quellen.LoadForNewFirm(original);
    Quellen.NewChange(); // also when none is chosen
}

std::optional<iQueryContext> wAuswahlVorlage::choose()
{
    return ask() ? Quellen.source() : std::nullopt;
}
