/*
 * Saves and loads the receipts that a journey and a trip can share. A receipt has the owner it was
 * entered for and may carry a trip besides, so one row can show up in both lists. Saving takes a
 * list to store and the row ids to remove; a receipt that is merely left out of the list stays.
 * The fixture wraps this in a transaction, and the tests compare what both owners then load.
 */
#include "persistence/attachments.h"
#include "receiptfirm.h"

#include <QTemporaryFile>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The journey has the row 5, the trip the number 7.
struct SharedReceipts : ReceiptFirm {
    SharedReceipts()
    {
        execute(u"INSERT INTO FAHRT (_rowid, Firma_id) VALUES (5, 1)"_s);
        // A trip is found by its Reise_id 7; its row 70 is different, so mixing up the two finds
        // nothing.
        execute(u"INSERT INTO REISE (_rowid, Firma_id, Reise_id) VALUES (70, 1, 7)"_s);
    }

    Belege of(cBeleg::Source owner)
    {
        const RowId id = owner == cBeleg::FAHRT ? 5 : 7;
        const auto found = cBeleg::LoadBelege(context, owner, {id}, errors);
        EXPECT_TRUE(found) << said();
        return found ? found->value(id) : Belege();
    }
    QStringList numbersOf(cBeleg::Source owner)
    {
        QStringList numbers;
        for (const auto &receipt : of(owner))
            numbers << receipt->belegNr;
        return numbers;
    }
    bool save(cBeleg::Source owner, const Belege &receipts, const QList<RowId> &removed = {})
    {
        // commit() isn't reached if saving fails, and the transaction then undoes what was written
        // as it goes out of scope.
        Transaction transaction(context.GetDB(), errors);
        return cBeleg::SaveBelege(context, owner, owner == cBeleg::FAHRT ? 5 : 7, receipts, removed,
                                  errors) &&
               transaction.commit();
    }
    QStringList versions()
    {
        return selected(u"SELECT BelegNr || ' ' || _version FROM BELEG ORDER BY _rowid"_s);
    }
};

} // namespace

TEST_F(SharedReceipts, AreSavedOnceAndOnlyWhenTheyHaveChanged)
{
    Belege receipts{receipt(u"1"_s), receipt(u"2"_s), std::make_shared<cBeleg>(context)};
    ASSERT_TRUE(save(cBeleg::REISE, receipts)) << said();
    // Saving again leaves the versions at 1, as nothing has changed since.
    ASSERT_TRUE(save(cBeleg::REISE, receipts)) << said();
    EXPECT_THAT(versions(), ElementsAre(u"1 1"_s, u"2 1"_s)); // an empty one isn't worth storing

    // Every change counts, also one of letter case, of a cleared date or of a sum alone.
    receipts[0]->notiz = u"a"_s;
    receipts[1]->datum = QDate();
    ASSERT_TRUE(save(cBeleg::REISE, receipts)) << said();
    receipts[0]->notiz = u"A"_s;
    receipts[1]->summeSW = 999;
    ASSERT_TRUE(save(cBeleg::REISE, receipts)) << said();
    EXPECT_THAT(versions(), ElementsAre(u"1 3"_s, u"2 3"_s));
    const Belege stored = of(cBeleg::REISE);
    EXPECT_EQ(stored[0]->notiz, u"A");
    EXPECT_FALSE(stored[1]->datum.isValid());
    EXPECT_EQ(stored[1]->summeSW, 999);

    // Somebody else has changed it meanwhile, or deleted it.
    execute(u"UPDATE BELEG SET Notizen = 'B', _version = 4 WHERE BelegNr = '1'"_s);
    // The receipt in memory still has version 3 while the row has 4, so its change is refused
    // instead of overwriting 'B'.
    receipts[0]->notiz = u"C"_s;
    EXPECT_FALSE(save(cBeleg::REISE, receipts));
    execute(u"DELETE FROM BELEG WHERE BelegNr = '1'"_s);
    errors.clear();
    EXPECT_FALSE(save(cBeleg::REISE, receipts));
    EXPECT_THAT(reasons(), ElementsAre(u"Der Beleg konnte nicht geladen werden!"_s));
}

TEST_F(SharedReceipts, AreNewAgainWhenTheirOwnerIsNotSaved)
{
    const Belege receipts{receipt(u"1"_s)};
    {
        Transaction transaction(context.GetDB(), errors);
        // Saved but not committed: the row is gone when the transaction ends, so the receipt has
        // to become new again. Otherwise the next save would try to update a row that doesn't
        // exist.
        EXPECT_TRUE(cBeleg::SaveBelege(context, cBeleg::FAHRT, 5, receipts, {}, errors)) << said();
        EXPECT_FALSE(receipts[0]->isNew());
    }
    EXPECT_TRUE(receipts[0]->isNew());
    EXPECT_TRUE(save(cBeleg::FAHRT, receipts)) << said();
    EXPECT_THAT(numbersOf(cBeleg::FAHRT), ElementsAre(u"1"_s));
}

TEST_F(SharedReceipts, BelongToTheirJourneyAndToTheTripThatTakesThemOver)
{
    ASSERT_TRUE(save(cBeleg::FAHRT, {receipt(u"F1"_s), receipt(u"F2"_s), receipt(u"F3"_s)})) << said();
    ASSERT_TRUE(save(cBeleg::REISE, {receipt(u"R1"_s)})) << said();
    const Belege ofJourney = of(cBeleg::FAHRT);
    Belege ofTrip = of(cBeleg::REISE);
    // The lists hold shared pointers, so the trip and ofJourney now have the same objects for F1
    // and F2.
    ofTrip.push_back(ofJourney[0]);
    ofTrip.push_back(ofJourney[1]);
    ASSERT_TRUE(save(cBeleg::REISE, ofTrip)) << said();
    EXPECT_THAT(numbersOf(cBeleg::REISE), ElementsAre(u"F1"_s, u"F2"_s, u"R1"_s));
    EXPECT_THAT(numbersOf(cBeleg::FAHRT), ElementsAre(u"F1"_s, u"F2"_s, u"F3"_s));

    // The journey's editor doesn't know of the trip.
    const Belege before = ofJourney;
    // The link to the trip is cleared here, yet saving for the journey leaves the stored one
    // alone. The changed quantity makes sure that there is something to write.
    before[0]->reise_id = 0;
    before[0]->menge = 4000; // which isn't booked
    ASSERT_TRUE(save(cBeleg::FAHRT, before)) << said();
    EXPECT_THAT(numbersOf(cBeleg::REISE), ElementsAre(u"F1"_s, u"F2"_s, u"R1"_s));

    // Dropped by the trip it returns to the journey, dropped by the journey it stays with the trip.
    const RowId first = ofJourney[0]->GetRowID(), second = ofJourney[1]->GetRowID(),
                third = ofJourney[2]->GetRowID();
    // F1 loses its trip and stays with the journey. F2 loses the journey and becomes the trip's
    // own, while F3 has no other owner and is gone.
    ASSERT_TRUE(save(cBeleg::REISE, {}, {first})) << said();
    ASSERT_TRUE(save(cBeleg::FAHRT, {}, {second, third})) << said();
    EXPECT_THAT(numbersOf(cBeleg::FAHRT), ElementsAre(u"F1"_s));
    EXPECT_THAT(numbersOf(cBeleg::REISE), ElementsAre(u"F2"_s, u"R1"_s));
    EXPECT_EQ(of(cBeleg::REISE)[0]->source, cBeleg::REISE);
    EXPECT_FALSE(ofJourney[1]->Save(errors)); // open elsewhere, it would bring the journey back
    errors.clear();

    // A firm's own receipt is attached to a trip.
    const auto own = saved(u"M1"_s);
    ASSERT_TRUE(save(cBeleg::REISE, {own})) << said();
    // They come in the order of their rows, not of their numbers: M1 was stored last.
    EXPECT_THAT(numbersOf(cBeleg::REISE), ElementsAre(u"F2"_s, u"R1"_s, u"M1"_s));
}

TEST_F(SharedReceipts, GoWithTheirFiles)
{
    QTemporaryFile file;
    ASSERT_TRUE(file.open());
    file.write("Quittung");
    file.close();
    const Belege receipts{receipt(u"1"_s), receipt(u"2"_s)};
    receipts[0]->attachments().AddFiles({file.fileName()}, errors);
    ASSERT_TRUE(save(cBeleg::FAHRT, receipts)) << said();
    EXPECT_THAT(selected(u"SELECT Source_id FROM ATTACHMENTITEM"_s), ElementsAre(u"1"_s));

    // A new receipt may get the number of the row that is gone.
    const QList<RowId> removed{receipts[1]->GetRowID()};
    // The row 2 is free once the first of these saves has removed it, and receipt 3 may take it.
    // The second call still asks to remove 2, so a receipt that is in the list to save must
    // outlive that.
    const Belege others{receipts[0], receipt(u"3"_s)};
    ASSERT_TRUE(save(cBeleg::FAHRT, others, removed)) << said();
    ASSERT_TRUE(save(cBeleg::FAHRT, others, removed)) << said();
    EXPECT_THAT(numbersOf(cBeleg::FAHRT), ElementsAre(u"1"_s, u"3"_s));

    execute(u"UPDATE ATTACHMENTITEM SET Gesperrt = 1"_s);
    // A locked file keeps its receipt: the deletion is refused and both receipts remain.
    EXPECT_FALSE(save(cBeleg::FAHRT, {}, {receipts[0]->GetRowID()}));
    EXPECT_THAT(numbersOf(cBeleg::FAHRT), ElementsAre(u"1"_s, u"3"_s));
    execute(u"UPDATE ATTACHMENTITEM SET Gesperrt = 0"_s);
    errors.clear();
    EXPECT_TRUE(save(cBeleg::FAHRT, {}, {receipts[0]->GetRowID()})) << said();
    EXPECT_THAT(selected(u"SELECT 1 FROM ATTACHMENTITEM"_s), IsEmpty());
}
