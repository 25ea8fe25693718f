#include "views/templates/editvorlage.h"

#include "business/journeys/route.h"

#include <QDesktopServices>

cEditVorlage::cEditVorlage(const iQueryContext &context, const Vorlagenart &words)
    : words(words),
      EFFahrer(u"Auswahl "_s + words.fahrer),
      CVBEditFahrer(words.neuer),
      m_context(context)
{
    EFKennzeichen.context = EFFahrer.context = PMLand.context = context;
    EFKennzeichen.setHelp(u"Fahrzeug suchen und auswählen..."_s);
    EFFahrer.setHelp(words.fahrer + u" suchen und auswählen..."_s);
    EFFahrzeugtyp.Disable();
    PMArt.SetList(words.arten);
    EFKmFahrt.formatString = u"#;-#;"_s; // nothing for 0
    EFKmFahrt.forbidDecimal = EFKmFahrt.forbidMinusSign = true;
    PMLand.setToolTip(u"Auswahl des Ziellandes"_s);
    useEingaben(Strecke, LBZwischenziel, words.eingaben, context);

    EFKennzeichen.NewPicked = EFFahrer.NewPicked = [this] { updateState(); };
    CVBEditFahrzeug.NewAction = [this] {
        if (EFKennzeichen.editRecord())
            updateState();
    };
    Strecke.CVBRoute.NewAction = [this] {
        const ::Strecke way{Strecke.start(), Strecke.ziel(), LBZwischenziel.stops()};
        QDesktopServices::openUrl(GetRouteUrl(way, Routenart::Karte));
    };
    place();
}

void cEditVorlage::place()
{
    const QString plate = edition() == Edition::Tollwick ? u"Kfz - Schild"_s : u"Kfz - Kennzeichen"_s;
    setLayout(column({grid({{span(u"Vorlage"_s, 2), u"Kostenstelle"_s},
                            {span(fill(EFVorlage), 2), fill(CBXKst)},
                            {span(plate, 2), u"Fahrzeughersteller/Typ"_s},
                            {fill(EFKennzeichen), CVBEditFahrzeug, EFFahrzeugtyp},
                            {span(words.fahrer, 2), u"Art"_s},
                            {fill(EFFahrer), CVBEditFahrer, PMArt}}),
                      separator(), form({{u"Km Gefahren:"_s, chars(EFKmFahrt, 9), stretch()}}), Strecke,
                      form({{u"Zielland:"_s, atLeast(PMLand, 24), stretch()},
                            {u"Zwischenziele:"_s, fill(LBZwischenziel)},
                            {{}, stretch(), Strecke.CVBRoute},
                            {words.grund + u':', CBXGrund}})}));
}

void cEditVorlage::showState()
{
    offerEingaben(Strecke, CBXGrund, CBXKst, words.eingaben, m_context, PMArt.RowTagAsString().toInt());
    updateState();
}

void cEditVorlage::updateState()
{
    const auto vehicle = EFKennzeichen.record();
    EFFahrzeugtyp.setText(vehicle ? vehicle->typ : QString());
    CVBEditFahrzeug.setCaption(vehicle ? u"Fahrzeug bearbeiten..."_s : u"Neues Fahrzeug..."_s);
    CVBEditFahrer.setCaption(EFFahrer.record() ? words.bearbeiten : words.neuer);
}
