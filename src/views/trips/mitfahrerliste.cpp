#include "views/trips/mitfahrerliste.h"

#include "core/numbers.h"

using M = cMitfahrer;

TableRows<M>::Columns cMitfahrerListe::columns(bool abroad)
{
    TableRows<M>::Columns columns{{{.name = u"Name"_s, .width = u"3*"_s}, &M::name, enterText<&M::name, M>},
                                  {{.name = u"Km Gesamt"_s, .width = u"1*"_s}, &M::km, enterText<&M::km, M>}};
    if (abroad)
        columns.push_back({{.name = u"Km Inland"_s, .width = u"1*"_s}, &M::inland, enterText<&M::inland, M>});
    return columns;
}

cMitfahrerListe::cMitfahrerListe() : EditableList(columns(false))
{
    offered = 1;
    CVBAdd.setToolTip(u"Neuer Mitfahrer"_s);
    CVBDelete.setToolTip(u"Mitfahrer löschen"_s);
}

void cMitfahrerListe::setAusland(bool abroad)
{
    m_ausland = abroad;
    rows.setColumns(columns(abroad));
    LBRows.reloadColumns();
}

void cMitfahrerListe::setKilometer(const Reisekilometer &kilometer)
{
    m_kilometer = kilometer;
    for (cMitfahrer &passenger : rows.records())
        kilometer.begrenzen(passenger);
    LBRows.redraw();
}

cMitfahrer cMitfahrerListe::newRow() const
{
    return {u"-"_s, QString::number(std::max(0, m_kilometer.dienstlich())), m_ausland ? u"0"_s : u"-"_s};
}

void cMitfahrerListe::entered(int row, int)
{
    cMitfahrer &passenger = rows[row];
    if (passenger.name.isEmpty())
        passenger.name = u"-"_s;
    passenger.km = QString::number(std::max(0, mString::iCDbl(passenger.km)));
    m_kilometer.begrenzen(passenger);
    if (m_ausland && mString::iCDbl(passenger.inland) > mString::iCDbl(passenger.km))
        passenger.inland = u"0"_s;
}
