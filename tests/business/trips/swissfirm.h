// A Swiss firm with round rates, so that what its trips cost can be told without a calculator.
#pragma once

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/pauschale.h"
#include "business/masterdata/steuersatz.h"
#include "business/trips/abrechnung.h"
#include "testdatabase.h"

struct SwissFirm : BusinessDatabase {
    SwissFirm()
    {
        execute(u"INSERT INTO FIRMA (_rowid, FALand, Waehrung, WJBegin) VALUES "
                "(1, 'Schweiz', 'CHF', '2020-01-01')"_s);
        execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode, Kurs, Faktor) VALUES (1, 'CHF', 1, 1)"_s);
        iCurrentFirm::ClearCache();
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
        account(u"ÖV-Verkehr Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6004);
        account(u"Repra\u0308sentationsspesen"_s, cKonto::Allgemein, 6005);
        account(u"Übernachtungsaufwand Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6101);
        account(u"Verpflegungskosten Arbeitnehmer/in"_s, cKonto::Arbeitnehmer, 6102, u"N81"_s);
        account(u"Verpflegungskosten Unternehmer/in"_s, cKonto::Unternehmer, 6202);
        account(u"Verrechnungskonto Lohn u. Gehalt"_s, cKonto::Keine, 1099);
        account(u"Warenbezug"_s, cKonto::Keine, 1098);
        account(u"Firmenkarte"_s, cKonto::Firma, 1020, {}, cKonto::Zahlungsart);
        account(u"Bar"_s, cKonto::Privat, 1000, {}, cKonto::Zahlungsart);
    }
    ~SwissFirm() override { iCurrentFirm::ClearCache(); }

    void rate(int art, int typ, double amount, const QString &country = {}, QDate from = {2020, 1, 1})
    {
        cPauschale flat(context);
        flat.firma_id = 1;
        flat.inland_id = Country::Switzerland;
        flat.pauschaleArt = art;
        flat.pauschaleTyp = typ;
        flat.auslandName = country;
        flat.name = u"%1/%2 %3"_s.arg(art).arg(typ).arg(country);
        flat.pauschaleSatz.add(from, amount);
        ASSERT_TRUE(flat.Save(errors)) << said();
    }
    void taxRate(const QString &name, int percent)
    {
        cSteuerSatz rate(context);
        rate.firma_id = 1;
        rate.name = name;
        rate.prozent = percent;
        ASSERT_TRUE(rate.Save(errors)) << said();
    }
    void account(const QString &name, int group, int number, const QString &tax = {},
                 cKonto::Typ typ = cKonto::Belegart)
    {
        cKonto account(context);
        account.firma_id = 1;
        account.typ = typ;
        account.art = group;
        account.bezeichnung = name;
        account.nummer = number;
        account.steuerSatz = tax;
        ASSERT_TRUE(account.Save(errors, false)) << said();
    }

    // From eight in the morning until six in the evening, with the days as they are entered by default.
    cReise trip(QDate from, QDate to, const QString &country = u"Schweiz"_s)
    {
        cReise result(context);
        result.firma_id = 1;
        result.art = country == u"Schweiz" ? cReise::Inland : cReise::Ausland;
        result.datumvon = mDateTime::moment(from, {8, 0});
        result.datumbis = mDateTime::moment(to, {18, 0});
        result.modusUEKosten = cReise::Pauschal;
        for (QDate day = from; day <= to; day = day.addDays(1)) {
            cTagespauschale entry;
            entry.datum = day;
            entry.vLand = entry.ueLand = country;
            entry.uePauschale = day == to;
            result.tagespauschalen.push_back(entry);
        }
        return result;
    }
    cBeleg &receipt(cReise &trip, const QString &type, double amount, QDate day, const QString &tax = u"-"_s)
    {
        const auto result = std::make_shared<cBeleg>(context);
        result->belegtext = type;
        result->betrag = result->summeSW = result->summeFW = amount;
        result->datum = day;
        result->steuersatz = tax;
        result->zahlungsart = u"Bar"_s;
        trip.belege.push_back(result);
        return *result;
    }

    Reisekostenabrechnung computed(const cReise &trip)
    {
        const auto result = GetReisekostenabrechnung(trip, errors);
        EXPECT_TRUE(result) << said();
        return result.value_or(Reisekostenabrechnung());
    }

    static QString money(double hundredths) { return QString::number(hundredths / 100, 'f', 2); }
    // The reports as texts, in which the amounts come last.
    static QStringList textOf(const std::vector<cReisekosten> &statement)
    {
        QStringList rows;
        for (const cReisekosten &row : statement)
            rows << u"%1 %2 %3"_s.arg(row.datum.toString(u"d.M."), row.kostenart, money(row.erstattung));
        return rows;
    }
    static QStringList textOf(const std::vector<cAbrechnungsliste> &settlement)
    {
        QStringList rows;
        for (const cAbrechnungsliste &row : settlement)
            rows << row.bezeichnung + u' ' + money(row.summeSW);
        return rows;
    }
    static QStringList textOf(const std::vector<cBuchungsliste> &bookings)
    {
        QStringList rows;
        for (const cBuchungsliste &row : bookings)
            rows << u"%1 %2 %3 %4"_s.arg(row.buchungID, QString::number(row.konto), row.buchungstext,
                                         money(row.summeSW));
        return rows;
    }
};
