// A firm whose trips are computed. Those of a country have its flat rates and accounts.
#pragma once

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/pauschale.h"
#include "business/masterdata/steuersatz.h"
#include "business/trips/abrechnungkum.h"
#include "business/trips/hinweise.h"
#include "business/trips/reisesaetze.h"
#include "testdatabase.h"

struct TripFirm : BusinessDatabase {
    const QString land;

    TripFirm(Edition edition, const QString &land, const QString &currency) : land(land)
    {
        setEdition(edition);
        execute(u"INSERT INTO FIRMA (_rowid, FALand, Waehrung, WJBegin) VALUES (1, ?, ?, '2020-01-01')"_s,
                {land, currency});
        execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode, Kurs, Faktor) VALUES (1, ?, 1, 1)"_s, {currency});
        iCurrentFirm::ClearCache();
    }
    ~TripFirm() override
    {
        setEdition(Edition::Tollwick);
        iCurrentFirm::ClearCache();
    }

    void rate(int art, int typ, double amount, const QString &country = {}, QDate from = {2020, 1, 1})
    {
        rate(art, typ, {{from, amount}}, country);
    }
    void rate(int art, int typ, const QList<cPauschalSatz> &history, const QString &country = {})
    {
        cPauschale flat(context);
        flat.firma_id = 1;
        flat.inland_id = countryOf(land);
        flat.pauschaleArt = art;
        flat.pauschaleTyp = typ;
        flat.auslandName = country;
        flat.name = u"%1/%2 %3"_s.arg(art).arg(typ).arg(country);
        for (const cPauschalSatz &rate : history)
            flat.pauschaleSatz.add(rate.abDatum, rate.satz);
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

    // From eight in the morning until six in the evening, at home unless a country is named, with the days as
    // they are entered by default.
    cReise trip(QDate from, QDate to, const QString &country = {})
    {
        cReise result(context);
        result.firma_id = 1;
        result.art = country.isEmpty() ? cReise::Inland : cReise::Ausland;
        result.datumvon = mDateTime::moment(from, {8, 0});
        result.datumbis = mDateTime::moment(to, {18, 0});
        result.modusUEKosten = cReise::Pauschal;
        for (QDate day = from; day <= to; day = day.addDays(1)) {
            cTagespauschale entry;
            entry.datum = day;
            entry.vLand = entry.ueLand = country.isEmpty() ? land : country;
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
        if (result)
            hasOneTax(trip, *result);
        return result.value_or(Reisekostenabrechnung());
    }
    // In its bookings and its settlement, and in Austria also in one of several trips, which elsewhere alone
    // goes by the accounts of allowances.
    void hasOneTax(const cReise &trip, const Reisekostenabrechnung &result)
    {
        const auto rates = ofFirm<Reisesaetze>(context, errors);
        const auto taxOf = [](const std::vector<cAbrechnungsliste> &rows) {
            double tax = 0;
            for (const cAbrechnungsliste &row : rows)
                tax += row.zeilenArt == cAbrechnungsliste::Zeile ? row.steuerBetrag : 0;
            return tax;
        };
        double booked = 0;
        for (const cBuchungsliste &line : result.buchungsliste)
            booked += rates->steuersaetze->GetSteuerbetrag(line.steuerSatz, line.summeSW, true);
        AbrechnungslisteKum several;
        several.add(trip, result, *rates);
        EXPECT_EQ(taxOf(result.abrechnungsliste), booked);
        if (sameText(land, u"Österreich")) {
            EXPECT_EQ(taxOf(several.GetRows()), booked);
        }
    }

    // What the user reads while he enters it, in one text.
    QString remarks(const cReise &trip)
    {
        return GetHinweise(trip, computed(trip), *ofFirm<Reisesaetze>(context, errors), errors).join(u'|');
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
