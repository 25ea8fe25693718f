// A Swiss firm whose trips are edited in their window.
#pragma once

#include "business/trips/trips.h"
#include "content/editors.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "ui/style.h"
#include "views/trips/reisebearbeiten.h"

struct TripWindows : Trips, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};

    TripWindows()
    {
        static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
        EXPECT_TRUE(styled);
        userPref().clear();
        setKinds({{.content = Content::Reisen,
                   .noun = {Noun::Die, u"Reise"_s, u"Reisen"_s},
                   .editor = runEditor<wReiseBearbeiten>}});
    }
    ~TripWindows() override { userPref().clear(); }

    // 0 for a new trip, a negative identifier for a copy.
    std::shared_ptr<cDialogParams> edit(RowId trip, std::function<void(wReiseBearbeiten &)> act)
    {
        const InModal<wReiseBearbeiten> editor(std::move(act));
        return openEditor(Content::Reisen, toEdit(Access::Reisen, trip), context, trip, nullptr);
    }
    cReise saved(RowId id)
    {
        cReise trip(context);
        EXPECT_TRUE(trip.Load(id, errors)) << said();
        return trip;
    }
};
