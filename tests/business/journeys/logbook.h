// A Swiss firm with two vehicles, two drivers and a logbook that grows by journeys of an hour and 50
// kilometres, one a day.
#pragma once

#include "business/journeys/fahrtprotokoll.h"
#include "business/receipts/receiptfirm.h"
#include "business/vehicles/fahrzeug.h"

struct Logbook : ReceiptFirm {
    Logbook()
    {
        execute(u"UPDATE FIRMA SET WJBegin = '2023-01-01'"_s);
        execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen, Typ, AnfangKmStand) VALUES "
                "(1, 1, 'ZH 1', 'Panda', 1000), (1, 2, 'ZH 2', 'Polo', 1000)"_s);
        execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id, Matchcode, Vorname, Name, Status) VALUES "
                "(1, '7', 'ROT', 'Eva', 'Rot', 0), (1, '8', 'BLAU', 'Max', 'Blau', 0)"_s);
        iCurrentFirm::ClearCache();
    }

    // The one that follows in the logbook of the vehicle.
    cFahrt next(RowId vehicle, const QString &reason)
    {
        const auto last = cFahrt::GetLetzteFahrt(context, errors, vehicle);
        cFahrt journey(context);
        journey.firma_id = 1;
        journey.fahrzeug = vehicle;
        journey.fahrer = u"7"_s;
        journey.fahrerName = u"Rot, Eva"_s;
        journey.art = cFahrt::Dienstlich;
        const QDate day = last ? last->datumbis.date().addDays(1) : QDate(2024, 5, 1);
        journey.datumvon = mDateTime::moment(day, QTime(8, 0));
        journey.datumbis = mDateTime::moment(day, QTime(9, 0));
        journey.kmstandabfahrt = last ? last->kmstandankunft : 1000;
        journey.kmstandankunft = journey.kmstandabfahrt + 50;
        journey.strecke = {{u"8001"_s, u"Zürich"_s, u"Weg 1"_s}, {u"3011"_s, u"Bern"_s, {}}, {}};
        journey.grundderfahrt = reason;
        return journey;
    }
    cFahrt add(RowId vehicle, const QString &reason)
    {
        cFahrt journey = next(vehicle, reason);
        EXPECT_TRUE(journey.Save(errors)) << said();
        return journey;
    }
    void putIntoTrip(const cFahrt &journey, const QString &reiseNr = u"R-1"_s)
    {
        execute(u"INSERT INTO REISE (Firma_id, Reise_id, ReiseNr) VALUES (1, 4, ?)"_s, {reiseNr});
        execute(u"INSERT INTO REISEFAHRT (Firma_id, Reise_id, Fahrt_id, Fahrzeug_id) VALUES (1, 4, ?, ?)"_s,
                {journey.fahrt_id, journey.fahrzeug.key()});
    }

    // Each journey of a vehicle as reason, reading and arrival, in the order of the chain.
    QStringList chain(RowId vehicle)
    {
        QStringList result;
        const Selection inChain{
            .where = u"Fahrzeug_id = ? AND Status <> 1"_s, .values = {vehicle}, .order = u"KmStandAbfahrt"_s};
        for (const cFahrt &journey : list<cFahrt>(context, errors, inChain))
            result << u"%1 %2-%3"_s.arg(journey.grundderfahrt)
                          .arg(journey.kmstandabfahrt)
                          .arg(journey.kmstandankunft);
        return result;
    }
};
