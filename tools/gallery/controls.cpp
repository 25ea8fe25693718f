#include "ui/controls.h"
#include "gallery/gallery.h"
#include "ui/container.h"
#include "ui/style.h"
#include "ui/textfield.h"
#include "ui/toolbar.h"

namespace {

class PlainControls : public cContainerControl {
public:
    PlainControls()
    {
        PBSave.setDefault(true);
        PBOff.setEnabled(false);
        CBOff.setEnabled(false);
        EFOff.Disable();
        EFEmpty.setPlaceholderText(u"Name oder Nummer"_s);
        TPPages.addPage(u"Allgemein"_s, column({u"Die erste Seite"_s}));
        TPPages.addPage(u"Adresse"_s, column({u"Die zweite Seite"_s}));
        PRProgress.setValue(40);
        TBBar.addItem(u"TBBack"_s, u"Vorherige Seite"_s, icon(u"go-previous"_s));
        TBBar.addItem(u"TBNext"_s, u"Nächste Seite"_s, icon(u"go-next"_s)).setEnabled(false);
        TBBar.addGap();
        TBBar.addItem(u"TBPrint"_s, u"Drucken"_s, icon(u"document-print"_s));
        setLayout(column({
            form({
                {u"Name:"_s, EFName},
                {u"Plz, Ort:"_s, chars(EFPlz, 6), EFOrt},
                {u"Fahrzeug:"_s, EFOff},
                {u"Fahrer:"_s, EFEmpty},
                {u"Art:"_s, RBOne, RBTwo},
            }),
            row({CBOn, CBNo, CBOff}),
            group(u"Fahrtenbuch & Belege"_s, {CBGroup, u"Ein Text über <b>mehr</b> als ein Wort"_s}),
            TPPages,
            row({PRProgress, PWWheel, UDArrows}),
            TBBar,
            separator(),
            row({PBHelp, stretch(), PBOff, PBCancel, PBSave}),
        }));
    }

private:
    bTextField EFName{u"Müller & Söhne"_s}, EFPlz{u"8004"_s}, EFOrt{u"Zürich"_s}, EFOff{u"ZH 123 456"_s},
        EFEmpty;
    bRadioButton RBOne{u"Angestellte(r)"_s, true}, RBTwo{u"Unternehmer(in)"_s};
    bCheckBox CBOn{u"Entwurf"_s, true}, CBNo{u"Abgeschlossen"_s}, CBOff{u"Gebucht"_s, true},
        CBGroup{u"Belege prüfen"_s};
    bTabPanel TPPages;
    bProgressBar PRProgress;
    bProgressWheel PWWheel;
    bUpDownArrows UDArrows;
    bToolbar TBBar;
    bPushButton PBHelp{u"Hilfe"_s}, PBOff{u"Löschen"_s}, PBCancel{u"Abbrechen"_s}, PBSave{u"Speichern"_s};
};

const GalleryPage page(u"controls"_s, [] { return std::make_unique<PlainControls>(); });

} // namespace
