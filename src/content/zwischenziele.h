// The stops of a journey, trip or template, with the postcodes, places and streets that are known.
//
//     cZwischenzielListe LBZwischenziel;
//     LBZwischenziel.propose(eingabenInFahrten, context);
//     fields.bind(LBZwischenziel, &Strecke::zwischenziel);
#pragma once

#include "business/journeys/zwischenziel.h"
#include "content/editablelist.h"

struct Eingaben;
class iQueryContext;

class cZwischenzielListe : public EditableList<cZwischenziel> {
public:
    cZwischenzielListe();

    void setStops(const QList<cZwischenziel> &stops) { setRows(stops); }
    QList<cZwischenziel> stops() const; // without empty rows

    void propose(const Eingaben &entered, const iQueryContext &context); // what was entered before
    std::function<QString(const QString &plz)> placeOf;                  // empty when there is none

protected:
    void entered(int row, int column) override;
};

inline QList<cZwischenziel> shownIn(const cZwischenzielListe &list)
{
    return list.stops();
}
inline void showIn(cZwischenzielListe &list, const QList<cZwischenziel> &stops)
{
    list.setStops(stops);
}
