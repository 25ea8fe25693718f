// The journey log: a journey as it was before a correction. Such a version is written once and then stays as
// it is; only its printed mark changes. It goes with its vehicle.
#pragma once

#include "business/journeys/fahrt.h"

class cFahrtProtokoll : public cFahrt {
public:
    using cFahrt::cFahrt;
    int zaehler = 0; // counts the versions of one journey

    const FieldTable &fields() const override;

    // Copies the rows of stored journeys, before they are written anew and within the same transaction. The
    // condition has "?1", "?2" and so on for the values.
    static bool SaveProtokoll(Database &database, ErrorList &errors, const QString &where,
                              const QVariantList &values);

    // The journeys that are searched for, also removed ones, each behind all its earlier versions. When there
    // are none, the earlier versions that fit.
    static std::vector<std::shared_ptr<cFahrt>>
    GetListFahrtProtokoll(const iQueryContext &context, ErrorList &errors, const Dictionary &search = {});
    // Only their identifiers, with a minus before those of earlier versions.
    static QList<RowId> GetZeilen(const iQueryContext &context, ErrorList &errors, Dictionary search);

protected:
    bool NewLoadCascade(ErrorList &) override { return true; } // the receipts belong to the journey
    bool NewBeforeCheckSave(ErrorList &errors, bool) override { return refuse(errors); }
    bool NewDeleteCascade(ErrorList &errors) override { return refuse(errors); }

private:
    static bool refuse(ErrorList &errors);
};
