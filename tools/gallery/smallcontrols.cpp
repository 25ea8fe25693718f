#include "gallery/gallery.h"
#include "ui/buttons.h"
#include "ui/container.h"
#include "ui/panels.h"
#include "ui/searchfield.h"
#include "ui/segments.h"
#include "ui/selectcolor.h"
#include "ui/splitter.h"
#include "ui/textarea.h"

namespace {

class SmallControls : public cContainerControl {
public:
    SmallControls()
    {
        SBCDarstellung.SetSegments({u"Gruppen"_s, u"Konten"_s, u"Belege"_s});
        SBCEbenen.SetSegments({u"Ebene 1"_s, u"Ebene 2"_s, u"Ebene 3"_s}, {u"1"_s, u"2"_s, u"3"_s}, {});
        CVBAktion.NewMenu = [](QMenu &menu) { menu.addAction(u"Drucken..."_s); };
        BBFilter.SetMenu({{u"Alle Fahrten"_s}, {u"-"_s}, {u"Filtersets verwalten..."_s}});
        CVBDetails.setToggle();
        CVBDetails.setValue(true);
        CVBDelete.setEnabled(false);
        EFGefunden.SetSearchTextWithoutSearch(u"Zürich"_s);
        cColor blue;
        blue.setValue(0xecef86);
        SCFirma.SetColor(blue);
        TALinks.setText(u"Links"_s);
        TARechts.SetStyledText({{u"Fehler: "_s, {}, 0, true, false, false, 0xd0342c},
                                {u"Beleg 12\n"_s},
                                {u"Datum fehlt"_s, {}, 8, false, true}});
        SPBereiche.setAreas(TALinks, TARechts);
        BPKopf.setLayout(row({SBCDarstellung, stretch(), EFSuche}));
        TRSumme.setLayout(row({u"Summe"_s, u"1’234.50"_s}));
        setLayout(column({
            BPKopf,
            row({CVBAdd, CVBDelete, CVBDuplicate, CVBAktion, CVBRoute, CVBDetails, BBFilter, GRIP, PAUnten,
                 PARechts}),
            row({SBCEbenen, EFGefunden, SCFirma, SCLeer}),
            PSSummen,
            fill(SPBereiche),
            TRSumme,
        }));
    }

private:
    cBackgroundPanel BPKopf{Qt::BottomEdge};
    cPanelSeparator PSSummen{u"Summen"_s};
    cTransparentRectangle TRSumme;
    cSegmentButtonContainer SBCDarstellung, SBCEbenen;
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDelete{cPSCanvasButton::Delete},
        CVBDuplicate{cPSCanvasButton::Duplicate}, CVBAktion{cPSCanvasButton::Action},
        CVBRoute{u"Route anzeigen"_s}, CVBDetails{u"view-refresh"_s, u"Aktualisieren"_s};
    bBevelButton BBFilter{u"Filterset"_s};
    cGrip GRIP{Qt::Horizontal};
    bPopupArrow PAUnten, PARechts{Qt::RightArrow};
    cRoundedSearchField EFSuche, EFGefunden;
    cSelectColor SCFirma, SCLeer;
    bTextArea TALinks, TARechts;
    cSplitter SPBereiche;
};

const GalleryPage page(u"smallcontrols"_s, [] { return std::make_unique<SmallControls>(); });

const GalleryPage palette(u"selectcolor"_s, [] { return std::make_unique<wSelectColor>(cColor()); });

} // namespace
