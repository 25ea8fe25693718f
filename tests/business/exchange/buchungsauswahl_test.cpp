#include "business/trips/buchungsauswahl.h"

#include "travellingfirm.h"

namespace {

struct BookingsForAccounting : TravellingFirm {
    Buchungsauswahl chosen(Buchungsauswahl::Status status) const
    {
        return {context, {{u"statusExport"_s, int(status)}}};
    }
    QStringList offered(Buchungsauswahl::Status status)
    {
        QStringList texts;
        for (const Reisebuchungen &trip : chosen(status).read(chosen(status).trips(errors), errors))
            for (const cBuchungsliste &line : trip.zeilen)
                texts << line.art;
        return texts;
    }
    cReise addTrip()
    {
        cReise added = trip();
        receipt(added, u"Taxi"_s, 2540);
        added.firma_id = context.GetFirmaID();
        EXPECT_TRUE(added.Save(errors)) << said();
        return added;
    }
};

} // namespace

// It refuses one line, and takes it the next time.
TEST_F(BookingsForAccounting, AreMarkedLineByLine)
{
    createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    const cReise trip = addTrip();
    execute(u"UPDATE BUCHUNGSLISTE SET SummeFW = 0 WHERE ZeilenArt = 3"_s); // is never sent
    using enum Buchungsauswahl::Status;
    const QStringList all = offered(Alle);
    ASSERT_EQ(all.size(), qsizetype(trip.buchungsliste.size()) - 1);
    EXPECT_EQ(offered(Exportierte), QStringList());

    std::vector<cBuchungsliste> lines = chosen(Alle).read(chosen(Alle).trips(errors), errors).front().zeilen;
    const cBuchungsliste refused = lines.back();
    lines.pop_back();
    ASSERT_TRUE(markAsExported(context, {{trip.reise_id, lines}}, errors)) << said();
    EXPECT_EQ(offered(NichtExportierte), QStringList(refused.art));
    EXPECT_EQ(cReise::GetList(context, errors).front().status, cReise::NichtExportiert);

    ASSERT_TRUE(markAsExported(context, {{trip.reise_id, {refused}}}, errors)) << said();
    EXPECT_EQ(offered(NichtExportierte), QStringList());
    EXPECT_EQ(offered(Exportierte), all);
    EXPECT_EQ(cReise::GetList(context, errors).front().status, cReise::Exportiert);
    EXPECT_TRUE(errors.isEmpty()) << said();

    // Of all marks or none.
    const cReise other = addTrip();
    execute(u"CREATE TRIGGER refuse BEFORE UPDATE ON REISE BEGIN SELECT RAISE(ABORT, 'voll'); END"_s);
    EXPECT_FALSE(markAsExported(context, {{other.reise_id, other.buchungsliste}}, errors));
    EXPECT_EQ(offered(NichtExportierte).size(), qsizetype(other.buchungsliste.size()));
}

TEST_F(BookingsForAccounting, LackAnAccountAlsoWhereTheyArentSent)
{
    createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    addTrip();
    EXPECT_FALSE(chosen(Buchungsauswahl::Alle).kontoNotExist(errors));
    execute(u"UPDATE BUCHUNGSLISTE SET Konto = 0, BuchungExport = 1 WHERE Art = 'Taxi'"_s);
    EXPECT_TRUE(chosen(Buchungsauswahl::NichtExportierte).kontoNotExist(errors));
    EXPECT_FALSE(chosen(Buchungsauswahl::Exportierte).kontoNotExist(errors)); // there is no such trip

    execute(u"UPDATE BUCHUNGSLISTE SET Konto = 1"_s);
    EXPECT_FALSE(chosen(Buchungsauswahl::Alle).kontoNotExist(errors));
    for (const QString &change : {u"Nummer = 0"_s, u"Nummer = 1190, Bezeichnung = 'Durchlauf'"_s}) {
        execute(u"UPDATE KONTO SET %1 WHERE Bezeichnung = 'Buchhaltung Transit Tollwick'"_s.arg(change));
        firmsChanged();
        EXPECT_TRUE(chosen(Buchungsauswahl::Alle).kontoNotExist(errors));
    }
    EXPECT_FALSE(chosen(Buchungsauswahl::Exportierte).kontoNotExist(errors));
}
