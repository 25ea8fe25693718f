// Gives several vehicles the same values.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/batcheditor.h"
#include "ui/container.h"

class wFahrzeugStapelBearbeiten : public BatchEditor {
public:
    explicit wFahrzeugStapelBearbeiten(cFahrzeugStapelBearbeiten &change);

    bCheckBox CBAktivArt{u"Kfz-Art"_s}, CBAktivStatus{u"Status"_s}, CBAktivHistorisch{u"Historisch"_s},
        CBAktivDatumZugang{u"Übernahme in Firma"_s}, CBAktivDatumAbgang{u"Abgangsdatum"_s},
        CBAktivLetzterTUEV{u"Letzte TÜV-Prüfung"_s}, CBAktivTUEV{u"TÜV-Termin"_s};
    bPopupMenu PMArt;
    bRadioButton RBStatusPrivat{u"Privat"_s, true}, RBStatusDienst{u"Dienst"_s};
    bRadioButton RBHistorischSet{u"Setzen"_s}, RBHistorischUnset{u"Nicht setzen"_s, true};
    cTextFieldDate EFDatumZugang, EFDatumAbgang, EFDatumLetzterTUEV, EFDatumTUEV;

private:
    RadioGroup m_status{{RBStatusPrivat, cFahrzeug::Privat}, {RBStatusDienst, cFahrzeug::Dienst}};
    RadioGroup m_historisch{{RBHistorischSet, true}, {RBHistorischUnset, false}};
    cContainerControl m_statusPane, m_historischPane; // each choice is one of its own
};
