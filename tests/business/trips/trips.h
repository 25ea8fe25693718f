// A Swiss firm with a traveller and a vehicle, whose trips can be saved and booked.
#pragma once

#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "swissfirm.h"

struct Trips : SwissFirm {
    const QDate first{2024, 5, 1};

    Trips()
    {
        execute(u"INSERT INTO BENUTZER (_rowid) VALUES (1)"_s);
        execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id, Vorname, Name, Geschlecht) "
                "VALUES (1, 'P-1', 'Anna', 'Muster', 'w')"_s);
        account(u"Buchhaltung Transit Tollwick"_s, cKonto::Keine, 1190);
        execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen) VALUES (1, 7, 'ZH 7')"_s);
    }

    // Everything that a trip must have.
    cReise complete(const QString &number, int days = 2)
    {
        cReise result = trip(first, first.addDays(days - 1));
        result.reiseNr = number;
        result.fahrer = u"P-1"_s;
        result.strecke.start.ort = u"Bern"_s;
        result.strecke.ziel.ort = u"Genf"_s;
        result.grundderreise = u"Messe"_s;
        return result;
    }
    cReise stored(const cReise &trip)
    {
        cReise result(context);
        EXPECT_TRUE(result.Load(trip.GetRowID(), errors)) << said();
        return result;
    }
};
