#include "views/trips/reisestapelbearbeiten.h"

#include "ui/layout.h"

wReiseStapelBearbeiten::wReiseStapelBearbeiten(cReiseStapelBearbeiten &change, const iQueryContext &context)
    : StapelEditor(u"wReiseStapelBearbeiten"_s,
                   {.titel = u"Mehrere Reisen ändern"_s,
                    .fahrer = u"Reisende(r)"_s,
                    .grund = u"Grund der Reise"_s,
                    .grundName = u"GrundDerReise"_s},
                   change, context, eingabenInReisen)
{
    offer(CBAktivReisetitel, EFReisetitel, change.reisetitel);
    offer(CBAktivEntwurf, RGEntwurf, change.entwurf);
    place(grid(
        {{CBAktivReisetitel, CBAktivEntwurf}, {fill(EFReisetitel), row({RBEntwurfSet, RBEntwurfUnset})}}));
}
