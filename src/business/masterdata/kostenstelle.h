// A cost centre. Receipts, journeys, trips, templates and bookings name it by its name.
#pragma once

#include "core/treelist.h"
#include "persistence/lookup.h"

struct Kostenstellenfilter {
    enum Export { Alle, NichtExportierte, NurExportierte };

    QStringList auswahl;      // the names of the cost centres
    QDate von = {}, bis = {}; // none: of all years
    int statusExport = Alle;  // of trips
};

class cKostenstelle : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString name, beschreibung, bemerkung;

    const FieldTable &fields() const override;

    static bool require(Check &c, const QString &name); // a record may name none, or one that exists

    // What receipts and trips charge to the cost centre, in hundredths of the firm's standard currency.
    static std::optional<double> SaldoGetValueKoSt(const iQueryContext &context, ErrorList &errors,
                                                   const QString &name);

    // Trees of the chosen cost centres that have entries, with a "Typ" in the data of every node below the
    // root: 1 the cost centre and 2 the receipt type or account, each with "Text" and "Saldo", 3 the entry.
    // All receipts: "BelegRowID", "Text", "Art", "Datum", "BetragSW", "Steuer".
    static std::unique_ptr<cTreeList> GetAuswertungBeleg(const iQueryContext &context, ErrorList &errors,
                                                         const Kostenstellenfilter &filter);
    // Receipts of journeys that are charged themselves, or whose journey is: "FahrtID", "FaDatumVon", "Art"
    // of the journey, "Text", "Datum", "BetragSW", "Steuer".
    static std::unique_ptr<cTreeList> GetAuswertungFahrt(const iQueryContext &context, ErrorList &errors,
                                                         const Kostenstellenfilter &filter);
    // Bookings of trips: "ReiseNr", "Text", "Art" and "Status" of the trip, "BuDatum", "ReDatumVon",
    // "ReiseID", "BetragSW".
    static std::unique_ptr<cTreeList> GetAuswertungReise(const iQueryContext &context, ErrorList &errors,
                                                         const Kostenstellenfilter &filter);

protected:
    void check(Check &c) override;
    void checkDelete(Check &c) override;

private:
    static bool isUnused(Check &c, const QString &name);
};
