// Who enters ordinary trips in the right way reads no remark: one that comes too often is read by nobody.
#include "business/masterdata/konto.h"
#include "business/trips/doppeltebelege.h"
#include "business/trips/hinweise.h"
#include "business/trips/neuereise.h"
#include "business/trips/reisesaetze.h"
#include "business/vehicles/fahrer.h"
#include "createdfirm.h"

namespace {

struct Ticket {
    QString type;
    double amount = 0;
    QString currency;
    double rate = 1;
    int nights = 0;
};

struct Entry {
    QString from, to;
    QStringList meals; // provided, or not due, by day
    QString start, ziel;
    std::vector<Ticket> receipts = {};
    QString land = {};
};

struct OrdinaryTrips : NewFirm {
    void travel(Edition edition, const QString &land, const QString &currency,
                const std::vector<Entry> &month)
    {
        create(edition, land, currency);
        execute(u"INSERT INTO BENUTZER (_rowid) VALUES (1)"_s);
        execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id, Name, Status) VALUES (?, '1', 'Ott', 0)"_s,
                {context.GetFirmaID()});
        execute(u"UPDATE WAEHRUNG SET Kurs = 1.06 WHERE ISOCode <> ?"_s, {currency});
        context = iQueryContext(context.GetFirmaID(), 1);
        for (const Entry &entry : month) {
            cReise trip = entered(entry);
            const auto rates = ofFirm<Reisesaetze>(context, errors);
            QStringList remarks = GetHinweise(trip, GetReisekostenabrechnung(trip, *rates), *rates, errors);
            remarks << DoppelteBelege().hinweis(trip, *rates, errors) << GetDoppelteZahlung(trip, errors);
            EXPECT_EQ(remarks.join(QString()), u"") << entry.from.toStdString();
            EXPECT_TRUE(trip.Save(errors)) << said();
        }
    }

    cReise entered(const Entry &entry)
    {
        cReise trip(context);
        trip.firma_id = context.GetFirmaID();
        setVorgaben(trip);
        setReisender(trip, one<cFahrer>(context, errors, {}));
        trip.reiseNr = entry.from;
        trip.grundderreise = u"Kunde"_s;
        trip.datumvon = mString::ConvertSQLStringToDateTime(entry.from);
        trip.datumbis = mString::ConvertSQLStringToDateTime(entry.to);
        trip.strecke.start.ort = entry.start;
        trip.strecke.ziel.ort = entry.ziel;
        if (!entry.land.isEmpty()) {
            trip.art = cReise::Ausland;
            trip.ziellandID = byKey<cLand>(context, errors, entry.land)->land_id;
        }
        for (const Ticket &ticket : entry.receipts)
            trip.belege.push_back(receipt(trip, ticket));
        EXPECT_TRUE(trip.SetTagesangaben(true, errors) && trip.SetAbwesenheit(errors)) << said();
        for (qsizetype day = 0; day < entry.meals.size(); ++day)
            trip.tagespauschalen[day].verpflegung = entry.meals[day];
        return trip;
    }

    std::shared_ptr<cBeleg> receipt(cReise &trip, const Ticket &ticket)
    {
        auto result = std::make_shared<cBeleg>(context);
        result->belegNr = QString::number(trip.belege.size() + 1); // as the program counts them
        result->belegtext = ticket.type;
        result->datum = trip.datumvon.date();
        result->waehrung = ticket.currency;
        result->kurs = ticket.rate;
        result->betrag = result->summeFW = ticket.amount;
        result->summeSW = ticket.amount / ticket.rate;
        result->steuersatz = trip.art == cReise::Ausland
                                 ? u"-"_s
                                 : ofFirm<Konten>(context, errors)->GetSteuersatzForBelegart(ticket.type);
        result->zahlungsart = u"Bargeld/Privateinlage"_s;
        if (ticket.nights > 0) {
            trip.modusUEKosten = cReise::Einzelbeleg;
            result->hotelAnkunft = result->datum;
            result->hotelTage = ticket.nights;
        }
        return result;
    }
};

} // namespace

TEST_F(OrdinaryTrips, InSwitzerlandNeedNoRemark)
{
    const Ticket parking{u"Parken"_s, 300, u"CHF"_s}, taxi{u"Taxi"_s, 2500, u"CHF"_s};
    const QString hotel = u"Übernachtung effektiv Arbeitnehmer/in"_s;
    travel(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s,
           {{u"2026-11-02 07:30"_s, u"2026-11-02 11:45"_s, {u"FMA"_s}, u"Bern"_s, u"Thun"_s, {parking}},
            {u"2026-11-02 12:30"_s, u"2026-11-02 17:30"_s, {u"FA"_s}, u"Bern"_s, u"Biel"_s, {parking}},
            {u"2026-11-03 06:00"_s, u"2026-11-03 20:30"_s, {}, u"Bern"_s, u"Chur"_s},
            {u"2026-11-04 08:00"_s, u"2026-11-04 09:30"_s, {u"FA"_s}, u"Bern"_s, u"Zürich"_s, {taxi}},
            {u"2026-11-04 16:00"_s, u"2026-11-04 17:30"_s, {u"FMA"_s}, u"Zürich"_s, u"Bern"_s, {taxi}},
            {u"2026-11-09 06:00"_s,
             u"2026-11-13 14:00"_s,
             {{}, u"F"_s, u"F"_s, u"F"_s, u"FA"_s},
             u"Bern"_s,
             u"Genf"_s,
             {{hotel, 48000, u"CHF"_s, 1, 4}}},
            {u"2026-11-13 16:00"_s, u"2026-11-13 22:00"_s, {u"FM"_s}, u"Bern"_s, u"Thun"_s},
            {u"2026-11-16 21:00"_s, u"2026-11-17 05:30"_s, {u"FMA"_s, u"MA"_s}, u"Bern"_s, u"Thun"_s}});
}

TEST_F(OrdinaryTrips, InGermanyNeedNoRemark)
{
    const Ticket parking{u"Parken"_s, 300, u"EUR"_s};
    const QString hotel = u"Hotel Übernachtung Arbeitnehmer/in"_s;
    travel(Edition::Zephon, u"Deutschland"_s, u"EUR"_s,
           {{u"2026-11-02 08:00"_s, u"2026-11-02 11:30"_s, {}, u"Köln"_s, u"Bonn"_s, {parking}},
            {u"2026-11-02 13:00"_s, u"2026-11-02 17:00"_s, {}, u"Köln"_s, u"Neuss"_s, {parking}},
            {u"2026-11-03 08:00"_s, u"2026-11-03 17:30"_s, {}, u"Köln"_s, u"Essen"_s},
            {u"2026-11-09 06:00"_s,
             u"2026-11-13 14:00"_s,
             {{}, u"F"_s, u"F"_s, u"F"_s, u"F"_s},
             u"Köln"_s,
             u"Zürich"_s,
             {{hotel, 48000, u"CHF"_s, 1.08, 4}, {u"Taxi bis 50 km Arbeitnehmer/in"_s, 1500, u"CHF"_s, 1.04}},
             u"Schweiz"_s},
            {u"2026-11-13 16:00"_s, u"2026-11-13 22:00"_s, {}, u"Köln"_s, u"Bonn"_s},
            {u"2026-11-16 21:00"_s, u"2026-11-17 05:30"_s, {}, u"Köln"_s, u"Bonn"_s}});
}

TEST_F(OrdinaryTrips, InAustriaNeedNoRemark)
{
    const Ticket parking{u"Parkgebühren"_s, 300, u"EUR"_s};
    travel(Edition::Zephon, u"Österreich"_s, u"EUR"_s,
           {{u"2026-11-02 08:00"_s, u"2026-11-02 12:00"_s, {}, u"Wien"_s, u"Linz"_s, {parking}},
            {u"2026-11-02 12:30"_s, u"2026-11-02 19:00"_s, {}, u"Wien"_s, u"Wels"_s, {parking}},
            {u"2026-11-09 06:00"_s,
             u"2026-11-13 14:00"_s,
             {{}, u"F"_s, u"F"_s, u"F"_s, u"F"_s},
             u"Wien"_s,
             u"Graz"_s,
             {{u"Hotel Dienstnehmer/in Inland"_s, 48000, u"EUR"_s, 1, 4}}},
            {u"2026-11-13 16:00"_s, u"2026-11-13 22:00"_s, {}, u"Wien"_s, u"Linz"_s},
            {u"2026-11-16 21:00"_s, u"2026-11-17 05:30"_s, {}, u"Wien"_s, u"Linz"_s}});
}
