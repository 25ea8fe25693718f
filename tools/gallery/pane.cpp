// A pane as editors have them, to see how its parts stand together.
#include "gallery/gallery.h"
#include "ui/choice.h"
#include "ui/container.h"
#include "ui/controls.h"
#include "ui/textfield.h"

namespace {

class TripPane : public cContainerControl {
public:
    TripPane()
    {
        FLFahrer.NewMenu = FLKst.NewMenu = [](QMenu &menu) { menu.addAction(u"Leeren"_s); };
        RBAngestellter.setChecked(true);
        EFNotiz.Disable();
        setLayout(column({
            grid({
                {u"Reisetitel/Vorlage"_s, {}, {}, FLKst},
                {fill(EFVorlage, 3), CVBVorlage, CBEntwurf, fill(CBXKst)},
                {FLFahrer, {}, u"Status"_s},
                {EFFahrer, CVBFahrer, span(row({RBAngestellter, RBUnternehmer}), 2)},
            }),
            separator(),
            form({
                {u"Von Datum/Uhrzeit:"_s, chars(EFVon, 10), chars(EFUhrVon, 5), space(), u"Bis:"_s,
                 chars(EFBis, 10), chars(EFUhrBis, 5)},
                {u"Start (Plz, Ort, Straße):"_s, chars(EFStartPlz, 6), EFStartOrt, EFStartStrasse},
                {u"Ziel (Plz, Ort, Straße):"_s, chars(EFZielPlz, 6), EFZielOrt, EFZielStrasse},
                {u"Zielland:"_s, PMLand},
                {u"Notiz:"_s, EFNotiz},
            }),
            row({stretch(), CVBFahrplan, CVBRoute}),
        }));
    }

private:
    bLabel FLFahrer{u"Reisende(r)"_s}, FLKst{u"Reise-Kostenstelle"_s};
    bTextField EFVorlage{u"Messe Zürich"_s}, EFFahrer{u"Keller, Anna"_s}, EFNotiz{u"Nur zur Ansicht"_s};
    bTextField EFVon{u"15.04.2024"_s}, EFUhrVon{u"08:30"_s}, EFBis{u"16.04.2024"_s}, EFUhrBis{u"17:00"_s};
    bTextField EFStartPlz{u"3011"_s}, EFStartOrt{u"Bern"_s}, EFStartStrasse{u"Marktgasse 12"_s};
    bTextField EFZielPlz{u"8050"_s}, EFZielOrt{u"Zürich"_s}, EFZielStrasse{u"Wallisellenstrasse 49"_s};
    bPushButton CVBVorlage{u"..."_s}, CVBFahrer{u"..."_s}, CVBFahrplan{u"Online-Fahrplan"_s},
        CVBRoute{u"Route anzeigen"_s};
    bCheckBox CBEntwurf{u"Entwurf"_s};
    bRadioButton RBAngestellter{u"Angestellte(r)"_s}, RBUnternehmer{u"Unternehmer(in)"_s};
    bComboBox CBXKst;
    bPopupMenu PMLand;
};

const GalleryPage tripPane(u"pane"_s, [] { return std::make_unique<TripPane>(); });

} // namespace
