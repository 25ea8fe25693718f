#include "views/vehicles/fahrzeugstapelbearbeiten.h"

wFahrzeugStapelBearbeiten::wFahrzeugStapelBearbeiten(cFahrzeugStapelBearbeiten &change)
    : BatchEditor(u"wFahrzeugStapelBearbeiten"_s, u"Mehrere Fahrzeuge ändern"_s)
{
    PMArt.SetList(cFahrzeug::ArtGetMenuList());
    PMArt.SelectItem(0);
    PMStatus.SetList({{u"Dienst"_s, QString::number(cFahrzeug::Dienst)},
                      {u"Privat"_s, QString::number(cFahrzeug::Privat)}});
    PMStatus.SelectItem(0);
    offer(CBAktivArt, PMArt, change.art);
    offer(CBAktivStatus, PMStatus, change.status);
    offer(CBAktivHistorisch, CBHistorisch, change.historisch);
    offer(CBAktivDatumZugang, EFDatumZugang, change.uebernahmeFirma);
    offer(CBAktivDatumAbgang, EFDatumAbgang, change.abgangFirma);
    offer(CBAktivDatumLetzterTUEV, EFDatumLetzterTUEV, change.letzterTuev);
    offer(CBAktivDatumTUEV, EFDatumTUEV, change.tuev);
    setFields(grid({{CBAktivArt, PMArt},
                    {CBAktivStatus, PMStatus},
                    {CBAktivHistorisch, CBHistorisch},
                    {CBAktivDatumZugang, chars(EFDatumZugang, 12)},
                    {CBAktivDatumAbgang, chars(EFDatumAbgang, 12)},
                    {CBAktivDatumLetzterTUEV, chars(EFDatumLetzterTUEV, 12)},
                    {CBAktivDatumTUEV, chars(EFDatumTUEV, 12)}}));
}
