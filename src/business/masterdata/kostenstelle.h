// A cost centre. Receipts, journeys, trips, templates and bookings name it by its name.
#pragma once

#include "business/masterdata/saldenbaum.h"
#include "persistence/lookup.h"

class cKostenstelle : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString name, beschreibung, bemerkung;

    const FieldTable &fields() const override;

    static bool require(Check &c, const QString &name); // a record may name none, or one that exists

    // What receipts and trips charge to the cost centre, in hundredths of the firm's standard currency.
    static std::optional<double> SaldoGetValueKoSt(const iQueryContext &context, ErrorList &errors,
                                                   const QString &name);

    // Evaluations of the chosen cost centres; see saldenbaum.h. All receipts:
    static std::unique_ptr<cTreeList> GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                         const Auswertungsfilter &filter);
    // Receipts of journeys that are charged themselves, or whose journey is. "FahrtID" and "Art" are those of
    // the journey.
    static std::unique_ptr<cTreeList> GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                         const Auswertungsfilter &filter);
    // Bookings of trips by accounts: "Text", "Datum", "BetragSW", and "ReiseID", "ReiseNr", "Art" and
    // "Status" of the trip.
    static std::unique_ptr<cTreeList> GetAuswertungReise(const iQueryContext &context, ErrorList &errors,
                                                         const Auswertungsfilter &filter);

protected:
    void check(Check &c) override;
    void checkDelete(Check &c) override;

private:
    static bool isUnused(Check &c, const QString &name);
};
