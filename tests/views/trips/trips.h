// A Swiss firm whose trips are edited in their window.
#pragma once

#include "business/firm/currentfirm.h"
#include "content/editors.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "testdatabase.h"
#include "ui/style.h"
#include "views/trips/reisebearbeiten.h"

struct TripWindows : BusinessDatabase, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};

    TripWindows()
    {
        static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
        EXPECT_TRUE(styled);
        userPref().clear();
        setKinds({{.content = Content::Reisen,
                   .noun = {Noun::Die, u"Reise"_s, u"Reisen"_s},
                   .editor = runEditor<wReiseBearbeiten>}});
        execute(
            u"INSERT INTO FIRMA (_rowid, Name, FALand, Waehrung) VALUES (1, 'Muster AG', 'Schweiz', 'CHF')"_s);
        execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode, Kurs, Faktor) VALUES (1, 'CHF', 1, 1)"_s);
        iCurrentFirm::ClearCache();
    }
    ~TripWindows() override
    {
        userPref().clear();
        iCurrentFirm::ClearCache();
    }

    // 0 for a new trip, a negative identifier for a copy.
    std::shared_ptr<cDialogParams> edit(RowId trip, std::function<void(wReiseBearbeiten &)> act)
    {
        const InModal<wReiseBearbeiten> editor(std::move(act));
        return openEditor(Content::Reisen, toEdit(Access::Reisen, trip), context, trip, nullptr);
    }
};
