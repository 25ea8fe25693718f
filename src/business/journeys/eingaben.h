// What was entered on journeys or trips before, for fields that complete it while it is typed:
//
//     CBXStartPlz.SetList(entered.GetAdressen(context, errors, u"StartPlz"_s));
//     Strecke.placeOf = [=](const QString &plz) { return entered.GetValueOrt(context, errors, plz); };
#pragma once

#include "core/errors.h"
#include "core/menulist.h"
#include "database/context.h"

struct Eingaben {
    struct Tabelle {
        QString name;
        QString adressen; // how the columns of its addresses begin
    };
    Tabelle eintraege, vorlagen;
    QString grund; // the column of the reason in both

    cMenuList GetGruende(const iQueryContext &context, ErrorList &errors) const;
    // Of one column, as "StartPlz" or "ZielOrt". A trip abroad is offered what was entered at home, too.
    cMenuList GetAdressen(const iQueryContext &context, ErrorList &errors, const QString &column,
                          int reiseArt = 0) const;
    // Of the stops: 0 postcodes, 1 places, 2 streets, as their list has them.
    QStringList GetZwischenziele(const iQueryContext &context, ErrorList &errors, int column) const;

    // Else empty. Addresses are known from all firms, stops from the context's.
    QString GetValueOrt(const iQueryContext &context, ErrorList &errors, const QString &plz) const;
};

extern const Eingaben eingabenInFahrten, eingabenInReisen;
