/*
 * Sets up the batch editor for journeys: StapelEditor gets the captions and the change to fill,
 * and the constructor adds a row for the kind of journey, tied to change.art.
 */
#include "views/journeys/fahrtstapelbearbeiten.h"

#include "ui/layout.h"

wFahrtStapelBearbeiten::wFahrtStapelBearbeiten(cFahrtStapelBearbeiten &change, const iQueryContext &context)
    : StapelEditor(u"wFahrtStapelBearbeiten"_s,
                   {.titel = u"Mehrere Fahrten ändern"_s,
                    .fahrer = u"Fahrer(in)"_s,
                    .grund = u"Grund der Fahrt"_s,
                    .grundName = u"GrundDerFahrt"_s},
                   change, context, eingabenInFahrten)
{
    PMArt.SetList(cFahrt::FahrtArtGetMenuList());
    // The menu needs its rows before one can be found by its tag.
    PMArt.SelectItemViaRowTag(QString::number(cFahrt::Dienstlich));
    offer(CBAktivArt, PMArt, change.art);
    place(row({CBAktivArt, PMArt, stretch()}));
}
