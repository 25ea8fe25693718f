// The days of a trip: which meals were provided, which allowances are withheld, and whose rates hold. What
// the user enters goes into all days that are selected, and only that.
#pragma once

#include "business/trips/reise.h"
#include "content/fieldmenus.h"
#include "content/laendermenu.h"
#include "content/paneeditor.h"
#include "ui/buttons.h"

class cEditReiseTagesangaben : public EditorPane<cReise> {
public:
    explicit cEditReiseTagesangaben(const RecordEditor<cReise> &editor);

    FieldMenus felder{*this};
    bCheckBox CBFrueh{u"Frühstück"_s}, CBMittag{u"Mittagessen"_s}, CBAbend{u"Abendessen"_s};
    bRadioButton RBSachbezug{u"Sachbezugswert"_s}, RBKuerzungPauschal{u"Kürzung der Verpflegungspauschale"_s};
    cLaenderMenu PMVLand, PMUELand;
    bLabel FLUELand{u"Übernachtungsland:"_s};
    bCheckBox CBVPGewaehren, CBUEPGewaehren, CBUEPPrivat{u"Übernachtung privat"_s};
    bPopupMenu PMVPAbwesenheit;
    cPSCanvasButton CVBUpdateAbwesenheit{u"view-refresh"_s, u"Abwesenheit aller Tage neu berechnen"_s};
    cTextFieldTime EFUhrzeitGUHin, EFUhrzeitGUZurueck;
    RecordRows<cTagespauschale> rows;
    bListbox LBBrowser{rows};

protected:
    void GetFields() override;
    bool SetFields() override { return true; } // each change is in the trip at once

private:
    void setColumns();
    void place();
    void connectFields();
    void connectSecondChoice();
    void connectBorder(cTextFieldTime &field, QDateTime cTagespauschale::*border);

    enum Days { All, ExceptLast };
    void change(const std::function<void(cTagespauschale &)> &enter, Days days = All);
    void mealsChosen();
    void countAbsence();
    void showDays();
    void showDay();
    void offerCountries(const cTagespauschale &day);
    void offerAbsences(const cTagespauschale &day);
    void updateState();

    const Country m_country; // whose rules hold
    const CountryRules &m_land = rulesOf(m_country);
};
