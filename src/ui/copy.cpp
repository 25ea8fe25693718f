/*
 * Asks about each conflict in a modal window until an answer given for all settles the rest of the
 * run.
 */
#include "ui/copy.h"

CopyConflicts::Decision CopyConflicts::ask(const QString &question)
{
    if (m_forAll)
        return *m_forAll;
    wCopy window(question, m_count > 1);
    window.runModal();
    // Stop is not kept even with the box ticked, so a further call would ask again.
    if (window.decision != Stop && window.CBForAll.isChecked())
        m_forAll = window.decision;
    return window.decision;
}

wCopy::wCopy(const QString &question, bool several) : STStatic(question, 376, 200)
{
    showApplicationIcon(CVS1);
    PBStopp.setCancel(true);
    const auto decide = [this](CopyConflicts::Decision answer) {
        return [this, answer] {
            decision = answer;
            close();
        };
    };
    PBReplace.NewAction = decide(CopyConflicts::Replace);
    PBNotReplace.NewAction = decide(CopyConflicts::Keep);
    PBStopp.NewAction = decide(CopyConflicts::Stop);
    setLayout(column({
        row({column({CVS1, stretch()}), space(), column({STStatic, stretch()}), stretch()}),
        space(),
        row({CBForAll, stretch(), PBNotReplace, PBStopp, PBReplace}),
    }));
    // Only after setLayout(): made visible without a parent, a control would open as its own
    // window.
    CBForAll.setVisible(several);
    PBNotReplace.setVisible(several);
}
