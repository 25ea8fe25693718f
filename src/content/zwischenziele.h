// The stops of a journey, trip or template: rows that are edited in their cells. Known postcodes, places and
// streets are completed while they are typed and offered by the arrow of a cell.
//
//     cZwischenzielListe LBZwischenziel;
//     LBZwischenziel.known = [this](int column) { … };     // 0 postcodes, 1 places, 2 streets
//     LBZwischenziel.placeOf = [this](const QString &plz) { … };
//     fields.bind(LBZwischenziel, &Strecke::zwischenziel);
#pragma once

#include "business/journeys/zwischenziel.h"
#include "ui/buttons.h"
#include "ui/container.h"
#include "ui/listbox.h"

class cZwischenzielListe : public cContainerControl {
public:
    cZwischenzielListe();

    void setStops(const QList<cZwischenziel> &stops);
    QList<cZwischenziel> stops() const; // without empty rows

    std::function<QStringList(int column)> known;
    std::function<QString(const QString &plz)> placeOf; // empty when there is none

    void setEditable(bool editable);
    Event<void()> NewChange; // by the user

    RecordRows<cZwischenziel> rows;
    bListbox LBZwischenziel{rows};
    cPSCanvasButton CVBAddZwZiel{cPSCanvasButton::Add}, CVBDelZwZiel{cPSCanvasButton::Delete};

private:
    void addRow();
    void removeRow();
    bool keyDownInList(const Key &key);
    bool keyDownInCell(int row, int column, const Key &key);
    void offer(int row, int column);
    void fillPlace(int row);
};

inline QList<cZwischenziel> shownIn(const cZwischenzielListe &list)
{
    return list.stops();
}
inline void showIn(cZwischenzielListe &list, const QList<cZwischenziel> &stops)
{
    list.setStops(stops);
}
