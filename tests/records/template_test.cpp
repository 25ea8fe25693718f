// What a firm has after it took over the master data that come with the program.
#include "core/edition.h"
#include "core/numbers.h"
#include "records/currentfirm.h"
#include "records/firma.h"
#include "records/konto.h"
#include "records/land.h"
#include "records/pauschale.h"
#include "records/steuersatz.h"
#include "records/takeover.h"
#include "records/vorgaben.h"
#include "records/waehrung.h"
#include "testdatabase.h"

#include <QFile>

namespace {

struct NewFirm : BusinessDatabase {
    NewFirm()
    {
        Session::current().ask = [this](const Question &question) {
            asked << question.message;
            return Answer::Ok;
        };
    }
    ~NewFirm() override
    {
        Session::current().ask = [](const Question &) { return Answer::Cancel; };
        setEdition(Edition::Tollwick);
    }

    // As it is stored by the editor, and then filled.
    void create(Edition edition, const QString &land, const QString &currency)
    {
        setEdition(edition);
        cFirma firm{iQueryContext()};
        firm.name = u"Firma in "_s + land;
        firm.faLand = land;
        firm.waehrung = currency;
        ASSERT_TRUE(firm.Save(errors)) << said();
        context = firm.CreateQuery();
        cWaehrung first(context);
        first.firma_id = firm.GetRowID();
        first.isoCode = first.name = currency;
        cVorgaben defaults(context);
        defaults.firma_id = firm.GetRowID();
        ASSERT_TRUE(first.Save(errors) && defaults.Save(errors)) << said();
        ASSERT_TRUE(takeOverTemplate(context, errors)) << said();
        EXPECT_EQ(asked.size(), 1);
    }

    QStringList asked;
};

using Cells = QStringList;

QList<Cells> publishedTable(const QString &name)
{
    QFile file(u":/template/%1.tsv"_s.arg(name));
    EXPECT_TRUE(file.open(QIODevice::ReadOnly)) << name.toStdString();
    QList<Cells> rows;
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts)) {
        if (!line.startsWith(u'#'))
            rows << line.split(u'\t');
    }
    return rows.mid(1);
}

// Countries stand in the tables by their codes, cities behind them.
QString countryOf(const QString &code, const QString &place)
{
    static const QList<Cells> countries = publishedTable(u"countries"_s);
    for (const Cells &country : countries) {
        if (country[0] == code)
            return place.isEmpty() ? country[1] : u"%1 (%2)"_s.arg(country[1], place);
    }
    return {};
}

double inHundredths(const QString &amount)
{
    return roundHalfUp(mString::Val(amount) * 100);
}

} // namespace

TEST_F(NewFirm, InMunichFindsEveryPublishedRateAbroad)
{
    create(Edition::Zephon, u"Deutschland"_s, u"EUR"_s);
    int found = 0;
    for (const QDate day : {QDate(2023, 6, 1), QDate(2024, 12, 31), QDate(2025, 1, 1), QDate(2026, 12, 31)}) {
        const QString date = day.toString(Qt::ISODate);
        for (const Cells &row : publishedTable(u"rates-abroad-DE"_s)) {
            if (row[2] > date || (!row[3].isEmpty() && row[3] < date))
                continue;
            const QString land = countryOf(row[0], row[1]);
            const auto rate = [&](const cPauschale::Found &entry) {
                return entry ? entry->pauschaleSatz.GetPSatzFromDate(day) : -1;
            };
            SCOPED_TRACE(land.toStdString() + ' ' + date.toStdString());
            EXPECT_EQ(rate(cPauschale::GetPauschaleVerpflegung(context, errors, 4, 2, land)),
                      inHundredths(row[4]));
            EXPECT_EQ(rate(cPauschale::GetPauschaleVerpflegung(context, errors, 5, 2, land)),
                      inHundredths(row[5]));
            EXPECT_EQ(rate(cPauschale::GetPauschaleUebernachtung(context, errors, 2, land, false)),
                      inHundredths(row[6]));
            ++found;
        }
    }
    EXPECT_GT(found, 4 * 200);
    EXPECT_TRUE(errors.isEmpty()) << said();
}

TEST_F(NewFirm, InViennaFindsEveryPublishedRateAbroad)
{
    create(Edition::Zephon, u"Österreich"_s, u"EUR"_s);
    for (const Cells &row : publishedTable(u"rates-abroad-AT"_s)) {
        const QString land = countryOf(row[0], row[1]);
        const auto day = cPauschale::GetPauschaleVerpflegung(context, errors, 12, 2, land);
        const auto night = cPauschale::GetPauschaleUebernachtung(context, errors, 2, land, false);
        ASSERT_TRUE(day && night) << land.toStdString();
        EXPECT_EQ(day->pauschaleSatz.GetPSatzFromDate({2024, 12, 31}), inHundredths(row[2]));
        EXPECT_EQ(night->pauschaleSatz.GetPSatzFromDate({2025, 1, 1}), inHundredths(row[3]));
    }
}

TEST_F(NewFirm, HasTheRatesOfItsCountry)
{
    using P = cPauschale;
    struct Rate {
        int art, typ;
        QDate day;
        double amount;
    };
    struct {
        Edition edition;
        QString land, currency;
        std::vector<Rate> rates;
    } const cases[] = {
        {Edition::Tollwick,
         u"Schweiz"_s,
         u"CHF"_s,
         {{P::Inland, 2, {2024, 12, 31}, 9000},
          {P::Kilometer, 1, {2025, 12, 31}, 70},
          {P::Kilometer, 1, {2026, 1, 1}, 0}, // not known yet
          {P::Sachbezug, 4, {2024, 12, 31}, 2000}}},
        {Edition::Zephon,
         u"Deutschland"_s,
         u"EUR"_s,
         {{P::Inland, 4, {2019, 12, 31}, 2400},
          {P::Inland, 4, {2020, 1, 1}, 2800},
          {P::Inland, 2, {2024, 12, 31}, 1400},
          {P::Inland, 1, {2024, 12, 31}, 2000},
          {P::Kuerzung, 2, {2024, 12, 31}, 4000},
          {P::Kilometer, 1, {2024, 12, 31}, 30}}},
        {Edition::Zephon,
         u"Österreich"_s,
         u"EUR"_s,
         {{P::Inland, 2, {2024, 12, 31}, 2640},
          {P::Inland, 2, {2025, 1, 1}, 3000},
          {P::Inland, 1, {2025, 1, 1}, 1700},
          {P::Kilometer, 1, {2024, 12, 31}, 42},
          {P::Kilometer, 1, {2025, 1, 1}, 50},
          {P::Kilometer, 6, {2025, 1, 1}, 15}}},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.land.toStdString());
        asked.clear();
        create(c.edition, c.land, c.currency);
        for (const Rate &rate : c.rates) {
            const auto found = P::GetObject(context, errors, rate.art, rate.typ);
            ASSERT_TRUE(found) << rate.art << ' ' << rate.typ;
            EXPECT_EQ(found->pauschaleSatz.GetPSatzFromDate(rate.day), rate.amount)
                << rate.art << ' ' << rate.typ << testing::PrintToString(rate.day);
        }
    }
}

// Three meals received leave nothing of a Swiss day.
TEST_F(NewFirm, InZurichReducesADayByItsMeals)
{
    create(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    const QDate day(2026, 12, 31);
    const auto meals = cPauschale::GetPauschaleVerpflegung(context, errors, -1, 1, u"Schweiz"_s);
    ASSERT_TRUE(meals);
    QList<double> reductions;
    for (const auto meal : {cPauschale::Fruehstueck, cPauschale::Mittagessen, cPauschale::Abendessen})
        reductions << cPauschale::GetPauschaleKuerzung(context, errors, meal)->KuerzungGetBetrag(*meals, day);
    EXPECT_EQ(reductions, QList<double>({1500, 3500, 4000}));
}

// Statements and bookings look these up by name.
TEST_F(NewFirm, HasTheAccountsThatTripsAreBookedOn)
{
    struct {
        Edition edition;
        QString land, currency, chart;
        QStringList accounts;
    } const cases[] = {
        {Edition::Tollwick,
         u"Schweiz"_s,
         u"CHF"_s,
         u"Kontenrahmen KMU"_s,
         {u"Buchhaltung Transit Tollwick"_s, u"Warenbezug"_s, u"Verrechnungskonto Lohn u. Gehalt"_s,
          u"Übernachtungsaufwand Arbeitnehmer/in"_s, u"Verpflegungskosten Unternehmer/in"_s,
          u"km Reisekosten Arbeitnehmer/in"_s, u"ÖV-Verkehr Unternehmer/in"_s, u"Repräsentationsspesen"_s,
          u"Kleinausgaben Eigenbeleg bis max CHF 20"_s}},
        {Edition::Zephon,
         u"Deutschland"_s,
         u"EUR"_s,
         u"DATEV SKR 03"_s,
         {u"Verrechnungskonto Reisekosten"_s, u"Auszahlung Reisekosten"_s, u"Vorschuss"_s,
          u"Verrechnungskonto Sachbezüge"_s, u"Reisekosten Arbeitn. Verpflegungsmehraufwand"_s,
          u"Reisekosten Untern. Kilometergelderstattung"_s, u"Hotel Übernachtung Arbeitnehmer/in"_s}},
        {Edition::Zephon,
         u"Österreich"_s,
         u"EUR"_s,
         u"Einheitskontenrahmen"_s,
         {u"Verrechnungskonto Reisekosten"_s, u"Auszahlung Reisekosten"_s, u"Vorschuss"_s, u"Kilometergeld"_s,
          u"Tag- und Nächtigungsgelder Dienstn. Inland"_s, u"Hotel Dienstnehmer/in Ausland"_s}},
    };
    for (const auto &c : cases) {
        asked.clear();
        create(c.edition, c.land, c.currency);
        EXPECT_EQ(iCurrentFirm(context).GetKontenplan(), c.chart);
        for (const QString &name : c.accounts) {
            const auto account = byKey<cKonto>(context, errors, name);
            EXPECT_TRUE(account && account->nummer > 0) << name.toStdString();
        }
    }
}

TEST_F(NewFirm, KeepsItsCurrencyAndAsksForRates)
{
    create(Edition::Tollwick, u"Schweiz"_s, u"EUR"_s); // in Zurich, but it counts in euros
    EXPECT_EQ(byKey<cWaehrung>(context, errors, u"EUR"_s)->kurs, 1);
    EXPECT_EQ(byKey<cWaehrung>(context, errors, u"CHF"_s)->kurs, 0);
    const auto tax = byKey<cSteuerSatz>(context, errors, u"VSt8.1"_s);
    EXPECT_EQ(tax->prozent, 810);
    EXPECT_EQ(tax->typ, cSteuerSatz::Vorsteuer);
    EXPECT_EQ(iCurrentFirm(context).GetVorgaben()->reisekostenAllg.standardBerechnung,
              cVorgabenAllgemein::Einzelbeleg);
}

TEST_F(NewFirm, HearsWhyThereIsNoTemplate)
{
    cFirma firm{iQueryContext()};
    firm.name = u"Irgendwo"_s;
    firm.faLand = u"Keine Angabe"_s;
    ASSERT_TRUE(firm.Save(errors)) << said();
    EXPECT_FALSE(takeOverTemplate(firm.CreateQuery(), errors));
    EXPECT_EQ(said(), "Für das Land 'Keine Angabe' gibt es keine Vorlage.");
    EXPECT_TRUE(asked.isEmpty());
    EXPECT_FALSE(Session::current().templates);
}
