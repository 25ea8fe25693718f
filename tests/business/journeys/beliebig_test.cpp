#include "business/journeys/kmstand.h"
#include "logbook.h"

#include <functional>
#include <random>

namespace {

// Entries in any order, of which some fail halfway. Each run is the same.
struct AnyEntries : Logbook {
    std::mt19937 random;
    int any(int below) { return int(random() % unsigned(below)); }

    cFahrt journey(RowId vehicle)
    {
        const auto all = list<cFahrt>(context, errors,
                                      {.where = u"Fahrzeug_id = ? AND "_s + cFahrt::inLogbook(),
                                       .values = {vehicle},
                                       .order = u"_rowid"_s});
        cFahrt found(context);
        if (!all.empty())
            found.Load(all[any(int(all.size()))].GetRowID(), errors);
        return found;
    }
    bool enter()
    {
        const RowId vehicle = 1 + any(2);
        const int kind = any(6);
        cFahrt entry = kind < 3 ? next(vehicle, u"neu"_s) : journey(vehicle);
        if (kind == 3)
            return ChangeKmStand(context, entry.GetRowID(), entry.kmstandankunft + any(60) - 30,
                                 any(2) ? Folgefahrten::Alle : Folgefahrten::NurNaechste, errors);
        if (kind == 4)
            return entry.Entfernen(errors);
        if (any(2))
            entry.belege.push_back(receipt(u"1"_s));
        if (kind == 5 && any(2))
            entry.fahrzeug = 1 + any(2);
        else if (kind == 5)
            (any(2) ? entry.kmstandabfahrt : entry.kmstandankunft) += any(3);
        return entry.Save(errors);
    }

    QStringList rows()
    {
        QStringList all;
        for (const QString &table : {u"FAHRT"_s, u"FAHRTPROTOKOLL"_s, u"BELEG"_s, u"FAHRZEUG"_s})
            all << selected(u"SELECT _rowid || ' ' || IFNULL(_version, 0) FROM "_s + table) << table;
        return all;
    }
    QStringList gaps(RowId vehicle)
    {
        return selected(u"SELECT KmStandAbfahrt FROM FAHRT f WHERE Fahrzeug_id = %1 AND Status <> 1 AND "
                        "(SELECT COUNT(*) FROM FAHRT v WHERE v.Fahrzeug_id = %1 AND v.Status <> 1 AND "
                        "v.KmStandAnkunft = f.KmStandAbfahrt) <> 1"_s.arg(vehicle));
    }
};

} // namespace

TEST_F(AnyEntries, KeepTheLogbookWhole)
{
    context.GetDB().logsFailures = false;
    int saved = 0, refused = 0;
    for (int entry = 0; entry < 400; ++entry) {
        const QStringList before = rows();
        if (any(4) == 0)
            execute(
                u"CREATE TEMP TRIGGER outage BEFORE %1 ON main.%2 BEGIN SELECT RAISE(ABORT, 'outage'); END"_s
                    .arg(any(2) ? u"INSERT"_s : u"UPDATE"_s, any(2) ? u"BELEG"_s : u"FAHRTPROTOKOLL"_s));
        const bool done = enter();
        execute(u"DROP TRIGGER IF EXISTS outage"_s);
        ++(done ? saved : refused);
        ASSERT_NE(done, !errors.isEmpty()) << said();
        ASSERT_TRUE(done || rows() == before) << said();
        errors.clear();
        for (const RowId vehicle : {1, 2})
            ASSERT_LE(gaps(vehicle).size(), 1) << "only the first one follows none";
    }
    EXPECT_GT(saved, 100);
    EXPECT_GT(refused, 50);
    EXPECT_THAT(selected(u"SELECT 1 FROM BELEG WHERE Source_id NOT IN (SELECT _rowid FROM FAHRT)"_s),
                testing::IsEmpty());
    EXPECT_THAT(selected(u"SELECT 1 FROM FAHRTPROTOKOLL GROUP BY Fahrzeug_id, Fahrt_id "
                         "HAVING COUNT(DISTINCT Zaehler) <> MAX(Zaehler)"_s),
                testing::IsEmpty());
}
