// A Swiss firm whose trips are edited in their window.
#pragma once

#include "business/trips/trips.h"
#include "content/editors.h"
#include "support/page.h"
#include "views/trips/reisebearbeiten.h"

struct TripWindows : PagesOf<Trips> {
    // 0 for a new trip, a negative identifier for a copy.
    std::shared_ptr<cDialogParams> edit(RowId trip, std::function<void(wReiseBearbeiten &)> act)
    {
        const InModal<wReiseBearbeiten> editor(std::move(act));
        return openEditor(Content::Reisen, toEdit(Access::Reisen, trip), context, trip, nullptr);
    }
    void moveTo(const QString &country) // of the other edition
    {
        setEdition(Edition::Zephon);
        execute(u"UPDATE FIRMA SET FALand = '%1', Waehrung = 'EUR'"_s.arg(country));
        iCurrentFirm::ClearCache();
    }
    void country(RowId number, const QString &name, bool used)
    {
        execute(
            u"INSERT INTO LAND (Firma_id, Land_id, Name, ISOCode, Status) VALUES (1, %1, '%2', '%3', %4)"_s
                .arg(QString::number(number), name, name.left(2).toUpper(), QString::number(used)));
    }
    cReise saved(RowId id)
    {
        cReise trip(context);
        EXPECT_TRUE(trip.Load(id, errors)) << said();
        return trip;
    }
};
