// A Swiss firm with round rates, so that what its trips cost can be told without a calculator.
#pragma once

#include "tripfirm.h"

struct SwissFirm : TripFirm {
    SwissFirm() : TripFirm(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s)
    {
        using P = cPauschale;
        rate(P::Inland, 2, 3000);
        rate(P::Inland, 1, 9000);
        rate(P::Inland, 3, 2000);
        rate(P::Ausland, 2, 5000, u"Italien"_s);
        rate(P::Ausland, 1, 12000, u"Italien"_s);
        rate(P::Kuerzung, P::Fruehstueck, 2000); // percent
        rate(P::Kuerzung, P::Mittagessen, 4000);
        rate(P::Kuerzung, P::Abendessen, 4000);
        rate(P::Sachbezug, P::Fruehstueck, 350);
        rate(P::Sachbezug, P::Mittagessen, 1000);
        rate(P::Sachbezug, 4, 2000);
        rate(P::Sachbezug, 7, 5000);
        rate(P::Kilometer, 1, 70);
        rate(P::Kilometer, 2, 75);
        rate(P::Verkehr, 6, 1500);
        taxRate(u"N81"_s, 810);
        account(u"Taxi Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6001);
        account(u"Übernachtung effektiv Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6002);
        account(u"Verpflegung Hotel Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6003);
        account(u"ÖV-Verkehr Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6004, u"N81"_s);
        account(u"Repra\u0308sentationsspesen"_s, cKonto::Allgemein, 6005);
        account(u"Übernachtungsaufwand Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6101);
        account(u"Verpflegungskosten Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6102, u"N81"_s);
        account(u"Verpflegungskosten Unternehmer/in"_s, cKonto::Unternehmer, 6202);
        account(u"Verrechnungskonto Lohn u. Gehalt"_s, cKonto::Keine, 1099);
        account(u"Warenbezug"_s, cKonto::Keine, 1098);
        account(u"Firmenkarte"_s, cKonto::Firma, 1020, {}, cKonto::Zahlungsart);
        account(u"Bar"_s, cKonto::Privat, 1000, {}, cKonto::Zahlungsart);
    }
};
