// What the batch changes of journeys and of trips have in common. Each adds its own fields above these:
//
//     offer(CBAktivReisetitel, EFReisetitel, change.reisetitel);
//     place(grid({{CBAktivReisetitel, EFReisetitel}}));
#pragma once

#include "business/journeys/eingaben.h"
#include "business/journeys/stapelbearbeiten.h"
#include "content/batcheditor.h"
#include "content/pickerfield.h"
#include "content/zwischenziele.h"

// Whether what is entered goes behind what a record has, or takes its place.
class cAnhaengen : public cContainerControl {
public:
    cAnhaengen();
    bRadioButton RBAdd{u"Anhängen"_s, true}, RBNew{u"Überschreiben"_s};
};

class StapelEditor : public BatchEditor {
public:
    bCheckBox CBAktivFahrer, CBAktivKostenstelle{u"Kostenstelle"_s};
    bCheckBox CBAktivStartPlz{u"Start-Plz"_s}, CBAktivStartOrt{u"Start-Ort"_s},
        CBAktivStartStrasse{u"Start-Straße"_s};
    bCheckBox CBAktivZielPlz{u"Ziel-Plz"_s}, CBAktivZielOrt{u"Ziel-Ort"_s},
        CBAktivZielStrasse{u"Ziel-Straße"_s};
    bCheckBox CBAktivZwischenziel{u"Zwischenziel"_s}, CBAktivGrund, CBAktivNotiz{u"Notiz"_s};

    PickerField<cFahrer> EFFahrer{&cFahrer::matchcode};
    bComboBox CBXKst;
    bTextField EFStartPlz, EFStartOrt, EFStartStrasse, EFZielPlz, EFZielOrt, EFZielStrasse;
    cZwischenzielListe LBZwischenziel;
    bTextField EFGrund;
    bTextArea EFNotiz;

    cAnhaengen AnhaengenZwischenziel, AnhaengenNotiz;

protected:
    struct Texte {
        QString titel;
        QString fahrer, grund; // captions
        QString grundName;     // in the question
    };
    StapelEditor(const QString &settingsName, const Texte &texts, StapelBearbeiten &change,
                 const iQueryContext &context, const Eingaben &entered);

    void place(const Item &ownFields); // and offers the common ones

private:
    StapelBearbeiten &m_change;
    const QString m_grundName;
};
