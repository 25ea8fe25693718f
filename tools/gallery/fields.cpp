#include "gallery/gallery.h"
#include "ui/choice.h"
#include "ui/container.h"
#include "ui/datefield.h"
#include "ui/numberfield.h"
#include "ui/textarea.h"

namespace {

class Fields : public cContainerControl {
public:
    Fields()
    {
        EFDatum.SetDate({2024, 4, 15});
        EFPruefung.dateFormat = cTextFieldDate::Abbreviated;
        EFPruefung.SetDate({2025, 12, 1});
        EFVon.SetTime({7, 45});
        EFBis.SetTime({17, 30});
        EFKm.SetValue(184320);
        EFKurs.formatString = u"0.000000;0.000000;"_s;
        EFKurs.SetValue(0.9412);
        EFBetrag.SetValue(1234.5);
        EFFest.SetValue(-80);
        EFFest.Disable();
        PMArt.SetList(
            {{u"Privat"_s, u"1"_s}, {u"Dienstlich"_s, u"2"_s}, {u"-"_s}, {u"Arbeitsweg"_s, u"3"_s}});
        PMArt.SelectItemViaRowTag(2);
        CBWaehrung.SetList({{u"CHF"_s}, {u"EUR"_s}, {u"Ungarische Forint"_s}});
        CBWaehrung.SelectItem(u"EUR"_s);
        TANotiz.setText(u"Besprechung mit dem Kunden.\nRückfahrt über Winterthur."_s);
        TAFest.setText(u"Diese Abrechnung ist abgeschlossen."_s);
        TAFest.Disable();
        setLayout(column({
            form({
                {u"Datum:"_s, chars(EFDatum, 10), chars(EFVon, 5), u"bis"_s, chars(EFBis, 5)},
                {u"Prüfung:"_s, chars(EFPruefung, 14)},
                {u"Km-Stand:"_s, chars(EFKm, 9)},
                {u"Betrag:"_s, chars(EFBetrag, 10), chars(CBWaehrung, 4), u"Kurs:"_s, chars(EFKurs, 9)},
                {u"Saldo:"_s, chars(EFFest, 10)},
                {u"Art:"_s, PMArt},
                {u"Kostenstelle:"_s, CBLeer},
                {u"Notiz:"_s, TANotiz},
                {u"Hinweis:"_s, TAFest},
            }),
        }));
    }

private:
    cTextFieldDate EFDatum, EFPruefung;
    cTextFieldTime EFVon, EFBis;
    cTextFieldKilometer EFKm;
    cTextFieldCurrency EFBetrag, EFFest;
    cTextFieldNum EFKurs;
    bPopupMenu PMArt;
    bComboBox CBWaehrung, CBLeer;
    bTextArea TANotiz, TAFest;
};

const GalleryPage page(u"fields"_s, [] { return std::make_unique<Fields>(); });

} // namespace
