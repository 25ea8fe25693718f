// A new firm with somebody who travels, a private car, and the rates that come with the program.
#pragma once

#include "business/masterdata/konto.h"
#include "business/masterdata/land.h"
#include "business/trips/neuereise.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "createdfirm.h"

struct TravellingFirm : NewFirm {
    const QDate start{2026, 3, 2};
    RowId vehicle = 0;
    QString currency;

    void createWithTraveller(Edition edition, const QString &land, const QString &money)
    {
        create(edition, land, currency = money);
        execute(u"INSERT OR IGNORE INTO BENUTZER (_rowid) VALUES (1)"_s);
        context = iQueryContext(context.GetFirmaID(), 1);
        cFahrer anna(context);
        anna.firma_id = context.GetFirmaID();
        anna.personalNr = anna.matchcode = anna.name = u"Muster"_s;
        ASSERT_TRUE(anna.Save(errors)) << said();
        cFahrzeug car(context);
        car.firma_id = context.GetFirmaID();
        car.kennzeichen = u"ZH 7"_s;
        car.status = cFahrzeug::Privat;
        car.gesamtgewicht = 1600;
        car.nutzlast = 500;
        ASSERT_TRUE(car.Save(errors)) << said();
        vehicle = car.fahrzeug_id;
    }
    // That a Swiss firm enters itself.
    void rate(int art, int typ, double amount, const QString &country = {})
    {
        cPauschale flat(context);
        flat.firma_id = context.GetFirmaID();
        flat.inland_id = Country::Switzerland;
        flat.pauschaleArt = art;
        flat.pauschaleTyp = typ;
        flat.auslandName = country;
        flat.name = u"%1/%2"_s.arg(art).arg(typ);
        flat.pauschaleSatz.add({2020, 1, 1}, amount);
        ASSERT_TRUE(flat.Save(errors)) << said();
    }

    cReise trip()
    {
        cReise result(context);
        result.firma_id = context.GetFirmaID();
        setVorgaben(result);
        setReisender(result, cFahrer::GetObject(context, errors, u"Muster"_s));
        result.strecke.start.ort = u"Bern"_s;
        result.strecke.ziel.ort = u"Genf"_s;
        result.grundderreise = u"Messe"_s;
        EXPECT_TRUE(result.SetNextReiseNr(errors)) << said();
        setDays(result, start, 1);
        return result;
    }
    void setDays(cReise &trip, QDate first, int days, const QString &land = {})
    {
        trip.datumvon = mDateTime::moment(first, {8, 0});
        trip.datumbis = mDateTime::moment(first.addDays(days - 1), {18, 0});
        trip.art = land.isEmpty() ? cReise::Inland : cReise::Ausland;
        trip.ziellandID = cLand::GetLandID(context, errors, land);
        EXPECT_TRUE(trip.SetTagesangaben(true, errors)) << said();
    }
    void drive(cReise &trip, int kilometres, int privateOnes)
    {
        trip.fahrzeug = vehicle;
        trip.fahrzeugart = cReise::Personenwagen;
        trip.fahrzeugStatus = cFahrzeug::Privat;
        trip.kmreiseges = kilometres;
        trip.kmPrivat = privateOnes;
    }
    // Taxed as its type suggests.
    cBeleg &receipt(cReise &trip, const QString &type, double amount, const QString &money = {},
                    double kurs = 1)
    {
        const auto result = std::make_shared<cBeleg>(context);
        result->belegtext = type;
        result->datum = trip.datumvon.date();
        result->zahlungsart = u"Bargeld/Privateinlage"_s;
        result->steuersatz = ofFirm<Konten>(context, errors)->GetSteuersatzForBelegart(type);
        result->betrag = amount;
        result->waehrung = money.isEmpty() ? currency : money;
        result->kurs = kurs;
        EXPECT_TRUE(result->SetSumme(0, errors)) << said();
        trip.belege.push_back(result);
        return *result;
    }
};
