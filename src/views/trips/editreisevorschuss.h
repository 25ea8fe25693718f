// The advances of a trip: what the traveller received, and what is left of it when he is back. One of them is
// edited above the list of all.
#pragma once

#include "business/trips/reise.h"
#include "content/fieldmenus.h"
#include "content/paneeditor.h"
#include "content/waehrungsfeld.h"
#include "ui/buttons.h"

// One side of an advance. The amount stays as it is typed; what it is worth in the firm's currency follows
// from it.
class cVorschussSeite : public cWaehrungsfeld {
public:
    cVorschussSeite(FieldMenus &fields, const QString &name);

    void show(const cVorschuss::Seite &side);
    void take(cVorschuss::Seite &side);
    cVorschuss::Seite next() const; // of another advance, in the same currency
    void setEditable(bool editable);

    bLabel FLDatum{u"Datum"_s}, FLWaehrung{u"Währung"_s};
    cTextFieldDate EFDatum;
    cTextFieldCurrency EFBetrag;

private:
    FieldMenus &m_fields;
    const QString m_dateKey, m_currencyKey;
    cVorschuss::Seite m_shown; // as the fields have it
};

class cEditReiseVorschuss : public EditorPane<cReise> {
public:
    explicit cEditReiseVorschuss(const RecordEditor<cReise> &editor);
    void enter(cReise &trip, ErrorList &errors) const override;

    FieldMenus felder{*this};
    cVorschussSeite Erhalten{felder, u"Erhalten"_s}, Zurueck{felder, u"Zurueck"_s};
    bLabel FLErhalten{u"Erhaltener Vorschuss:"_s}, FLZurueck{u"Verbleibender Vorschuss:"_s},
        FLNotiz{u"Notiz:"_s};
    bTextField EFNotiz;
    RecordRows<cVorschuss> rows;
    bListbox LBBrowser{rows};
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDelete{cPSCanvasButton::Delete};
    bLabel STSummeErhalten, STSummeZurueck, STSummeVerrechnung;

protected:
    void GetFields() override;
    bool SetFields() override;

private:
    void setColumns();
    void connectFields();
    void place();
    void showRow();
    void takeRow();
    void append();
    void addRow();
    void deleteRows();
    void updateState();
    void showTotals();

    const QString m_standard;
    int m_row = -1; // whose advance the fields show
};
