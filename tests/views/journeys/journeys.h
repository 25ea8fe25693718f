// A Swiss firm whose logbook is kept in the journeys' window.
#pragma once

#include "business/journeys/logbook.h"
#include "content/editors.h"
#include "support/page.h"
#include "views/journeys/fahrtenbearbeiten.h"

struct JourneyWindows : PagesOf<Logbook> {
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
    // Below the list of its panes.
    static bool isNamed(const wFahrtenBearbeiten &window, const QString &remark)
    {
        return std::ranges::any_of(window.findChildren<QLabel *>(), [&](const QLabel *label) {
            return label->isVisible() && label->text().startsWith(remark);
        });
    }
    void enter(bTextField &field, const QString &text)
    {
        field.SelectAll();
        type(field, text);
        press(field, Qt::Key_Tab);
    }
};
