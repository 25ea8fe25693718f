// A Swiss firm whose logbook is kept in the journeys' window.
#pragma once

#include "business/journeys/logbook.h"
#include "content/editors.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "ui/style.h"
#include "views/journeys/fahrtenbearbeiten.h"

struct JourneyWindows : Logbook, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};

    JourneyWindows()
    {
        static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
        EXPECT_TRUE(styled);
        userPref().clear();
        setKinds({{.content = Content::Fahrten,
                   .noun = {Noun::Die, u"Fahrt"_s, u"Fahrten"_s},
                   .editor = editFahrt}});
    }
    ~JourneyWindows() override { userPref().clear(); }

    // 0 for a new journey of the first vehicle, a negative identifier for a copy.
    std::shared_ptr<cDialogParams> edit(RowId journey, std::function<void(wFahrtenBearbeiten &)> act)
    {
        const InModal<wFahrtenBearbeiten> editor(std::move(act));
        return openEditor(Content::Fahrten, toEdit(Access::Fahrten, journey), context, journey, nullptr,
                          {{u"Fahrzeug"_s, 1}});
    }
    cFahrt stored(RowId id)
    {
        cFahrt journey(context);
        EXPECT_TRUE(journey.Load(id, errors)) << said();
        return journey;
    }
    void enter(bTextField &field, const QString &text)
    {
        field.SelectAll();
        type(field, text);
        press(field, Qt::Key_Tab);
    }
};
