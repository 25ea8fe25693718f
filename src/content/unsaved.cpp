#include "content/unsaved.h"

#include "content/pagewindow.h"
#include "ui/messages.h"

bool leavesUnsaved(const cContentViewContainer &page, const QString &question,
                   const std::function<bool()> &save)
{
    if (iPageWindow *const window = page.dokumentContainer();
        window && !window->AddContent(page.bereichIdent()))
        return true; // he may no longer save it, or see what it is about
    Question asked = SaveConfirm();
    asked.message = question;
    const Answer answer = Session::current().ask(asked);
    return answer == Answer::Other || (answer == Answer::Ok && save());
}
