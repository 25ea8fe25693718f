// Gives several vehicles the same values.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/batcheditor.h"

class wFahrzeugStapelBearbeiten : public BatchEditor {
public:
    explicit wFahrzeugStapelBearbeiten(cFahrzeugStapelBearbeiten &change);

    bCheckBox CBAktivArt{u"Kfz-Art"_s}, CBAktivStatus{u"Status"_s}, CBAktivHistorisch{u"Historisch"_s},
        CBAktivDatumZugang{u"Datum Zugang"_s}, CBAktivDatumAbgang{u"Datum Abgang"_s},
        CBAktivDatumLetzterTUEV{u"Letzte TÜV-Prüfung"_s}, CBAktivDatumTUEV{u"TÜV-Termin"_s};
    bPopupMenu PMArt, PMStatus;
    bCheckBox CBHistorisch{u"Historisch"_s};
    cTextFieldDate EFDatumZugang, EFDatumAbgang, EFDatumLetzterTUEV, EFDatumTUEV;
};
