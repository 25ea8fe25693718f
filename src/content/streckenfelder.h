// What the fields of a way have in common, of journeys and of trips: they complete what was entered before,
// and each can be kept for the next record.
//
//     useEingaben(Strecke, LBZwischenziel, eingabenInFahrten, context());
//     bindStrecke(Strecke, LBZwischenziel,
//                 [this](auto &control, const QString &key, auto ofRecord, auto ofTemplate) { … });
#pragma once

#include "business/journeys/eingaben.h"
#include "business/journeys/vonbis.h"
#include "content/adressen.h"
#include "content/zwischenziele.h"
#include "ui/kalender.h"

// The day that was entered last holds, and the other one follows it.
void adjustDays(cDatumKalender &from, cDatumKalender &to, VonBis<QDate>::Feld entered);

QDateTime momentOf(const cDatumKalender &day, const cTextFieldTime &time); // without a time: midnight

void useEingaben(cStreckenControl &way, cZwischenzielListe &stops, const Eingaben &entered,
                 const iQueryContext &context);

// Reads the years of addresses; see Eingaben::GetAdressen.
void offerAdressen(cStreckenControl &way, const Eingaben &entered, const iQueryContext &context,
                   ErrorList &errors, int reiseArt = 0);

template <class Bind>
void bindStrecke(cStreckenControl &way, cZwischenzielListe &stops, const Bind &bind)
{
    const auto ofWay = [&](auto &control, const QString &key, auto part) {
        const auto member = [=](auto &owner) -> auto &
        {
            return part(owner.strecke);
        };
        bind(control, key, member, member);
    };
    const auto ofAddress = [&](bComboBox &box, const QString &key, auto address, auto text) {
        ofWay(
            box, key, [=](auto &strecke) -> auto & { return strecke.*address.*text; });
    };
    using S = Strecke;
    using A = cAdresse;
    ofAddress(way.CBXStartPlz, u"CBXStartPlz_Keep"_s, &S::start, &A::plz);
    ofAddress(way.CBXStartOrt, u"CBXStartOrt_Keep"_s, &S::start, &A::ort);
    ofAddress(way.CBXStartStrasse, u"CBXStartStrasse_Keep"_s, &S::start, &A::strasse);
    ofAddress(way.CBXZielPlz, u"CBXZielPlz_Keep"_s, &S::ziel, &A::plz);
    ofAddress(way.CBXZielOrt, u"CBXZielOrt_Keep"_s, &S::ziel, &A::ort);
    ofAddress(way.CBXZielStrasse, u"CBXZielStrasse_Keep"_s, &S::ziel, &A::strasse);
    ofWay(
        stops, u"LBZwischenziel_Keep"_s, [](auto &strecke) -> auto & { return strecke.zwischenziel; });
}
