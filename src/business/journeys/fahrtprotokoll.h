// The journey log: a journey as it was before a correction. Such a version is written once and then stays as
// it is; only its printed mark changes. It goes with its vehicle.
#pragma once

#include "business/journeys/fahrt.h"

class cFahrtProtokoll : public cFahrt {
public:
    using cFahrt::cFahrt;
    int zaehler = 0; // counts the versions of one journey

    const FieldTable &fields() const override;

    // Copies the row of a stored journey, before it is written anew and within the same transaction.
    static bool SaveProtokoll(const cFahrt &journey, ErrorList &errors);

    // The journeys that are searched for, also removed ones, each behind all its earlier versions. When there
    // are none, the earlier versions that fit.
    static std::vector<std::shared_ptr<cFahrt>>
    GetListFahrtProtokoll(const iQueryContext &context, ErrorList &errors, const Fahrtensuche &search = {});

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool) override { return refuse(errors); }
    bool NewDeleteCascade(ErrorList &errors) override { return refuse(errors); }

private:
    static bool refuse(ErrorList &errors);
};
