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

    // Evaluations of the chosen cost centres. All receipts:
    static std::unique_ptr<Saldenbaum> GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                          const Auswertungsfilter &filter);
    // Receipts of journeys that are charged themselves, or whose journey is; they lead to the journey.
    static std::unique_ptr<Saldenbaum> GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                          const Auswertungsfilter &filter);
    // Bookings of trips, by accounts; they lead to the trip.
    static std::unique_ptr<Saldenbaum> GetAuswertungReise(const iQueryContext &context, ErrorList &errors,
                                                          const Auswertungsfilter &filter);

protected:
    void check(Check &c) override;
    void checkDelete(Check &c) override;

private:
    static bool isUnused(Check &c, const QString &name);
};
