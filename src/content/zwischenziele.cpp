#include "content/zwischenziele.h"

#include "business/journeys/eingaben.h"

using Z = cZwischenziel;

cZwischenzielListe::cZwischenzielListe()
    : EditableList({{{.name = u"Plz"_s, .width = u"15%"_s}, &Z::plz, enterText<&Z::plz, Z>},
                    {{.name = u"Ort"_s, .width = u"2*"_s}, &Z::ort, enterText<&Z::ort, Z>},
                    {{.name = u"Straße"_s, .width = u"2*"_s}, &Z::strasse, enterText<&Z::strasse, Z>},
                    {{.name = u"Notiz"_s, .width = u"2*"_s}, &Z::notiz, enterText<&Z::notiz, Z>}})
{
    offered = 3;
    CVBAdd.setToolTip(u"Neues Zwischenziel (Strg+N)"_s);
    CVBDelete.setToolTip(u"Zwischenziel löschen"_s);
}

QList<cZwischenziel> cZwischenzielListe::stops() const
{
    QList<cZwischenziel> stops = records();
    stops.removeAll({});
    return stops;
}

void cZwischenzielListe::propose(const Eingaben &entered, const iQueryContext &context)
{
    known = [&entered, context](int column) {
        ErrorList errors; // where it can't be read, there is nothing to propose
        return entered.GetZwischenziele(context, errors, column);
    };
    placeOf = [&entered, context](const QString &plz) {
        ErrorList errors;
        return entered.GetValueOrt(context, errors, plz);
    };
}

// "-" is typed for what isn't known. The place follows from the postcode.
void cZwischenzielListe::entered(int row, int column)
{
    cZwischenziel &stop = rows[row];
    for (QString *part : {&stop.plz, &stop.ort, &stop.strasse}) {
        if (*part == u"-")
            part->clear();
    }
    if (column == 0 && placeOf && !stop.plz.isEmpty() && stop.ort.isEmpty())
        stop.ort = placeOf(stop.plz);
}
