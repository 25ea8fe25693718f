#include "content/stapeleditor.h"

#include "business/masterdata/kostenstelle.h"
#include "content/textbausteine.h"
#include "ui/layout.h"

cAnhaengen::cAnhaengen()
{
    setLayout(flush(column({RBAdd, RBNew})));
}

StapelEditor::StapelEditor(const QString &settingsName, const Texte &texts, StapelBearbeiten &change,
                           const iQueryContext &context, const Eingaben &entered)
    : BatchEditor(settingsName, texts.titel),
      m_change(change),
      m_grundName(texts.grundName)
{
    CBAktivFahrer.setCaption(texts.fahrer);
    CBAktivGrund.setCaption(texts.grund);
    EFFahrer.context = context;
    ErrorList errors; // a list that can't be read offers nothing
    CBXKst.SetList(menu<cKostenstelle>(context, errors));
    LBZwischenziel.propose(entered, context);
    offerTextbausteine(EFNotiz, context);
}

void StapelEditor::place(const Item &ownFields)
{
    offer(CBAktivFahrer, EFFahrer, m_change.fahrer);
    offer(CBAktivKostenstelle, CBXKst, m_change.kostenstelle);
    offer(CBAktivStartPlz, EFStartPlz, m_change.startPlz, u"StartPlz"_s);
    offer(CBAktivStartOrt, EFStartOrt, m_change.startOrt, u"StartOrt"_s);
    offer(CBAktivStartStrasse, EFStartStrasse, m_change.startStrasse, u"StartStraße"_s);
    offer(CBAktivZielPlz, EFZielPlz, m_change.zielPlz, u"ZielPlz"_s);
    offer(CBAktivZielOrt, EFZielOrt, m_change.zielOrt, u"ZielOrt"_s);
    offer(CBAktivZielStrasse, EFZielStrasse, m_change.zielStrasse, u"ZielStraße"_s);
    add(CBAktivZwischenziel, {&LBZwischenziel, &AnhaengenZwischenziel}, {}, [this] {
        m_change.zwischenziel = LBZwischenziel.stops();
        m_change.zwischenzielAnhaengen = AnhaengenZwischenziel.RBAdd.isChecked();
    });
    offer(CBAktivGrund, EFGrund, m_change.grund, m_grundName);
    add(CBAktivNotiz, {&EFNotiz, &AnhaengenNotiz}, {}, [this] {
        m_change.notiz = EFNotiz.text();
        m_change.notizAnhaengen = AnhaengenNotiz.RBAdd.isChecked();
    });

    setFields(column({
        ownFields,
        grid({{CBAktivFahrer, CBAktivKostenstelle}, {atLeast(EFFahrer, 30), atLeast(CBXKst, 30)}}),
        grid({{CBAktivStartPlz, CBAktivStartOrt, CBAktivStartStrasse},
              {chars(EFStartPlz, 10), atLeast(EFStartOrt, 25), atLeast(EFStartStrasse, 35)},
              {CBAktivZielPlz, CBAktivZielOrt, CBAktivZielStrasse},
              {chars(EFZielPlz, 10), fill(EFZielOrt), fill(EFZielStrasse)}}),
        grid({{column({CBAktivZwischenziel, AnhaengenZwischenziel, stretch()}), fill(LBZwischenziel)},
              {CBAktivGrund, fill(EFGrund)},
              {column({CBAktivNotiz, AnhaengenNotiz, stretch()}), fill(EFNotiz)}}),
    }));
}
