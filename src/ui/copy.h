// Asks before something is replaced that is there already. One object serves a whole run over several items
// and remembers what the user answered "Für alle".
#pragma once

#include "ui/messagedialog.h"

#include <optional>

class CopyConflicts {
public:
    enum Decision { Replace, Keep, Stop }; // Stop: the whole run ends

    explicit CopyConflicts(qsizetype count = 1) : m_count(count) {}
    Decision ask(const QString &question = u"Wollen Sie diese Daten überschreiben?"_s);

private:
    const qsizetype m_count;
    std::optional<Decision> m_forAll;
};

class wCopy : public cWindowModal {
public:
    wCopy(const QString &question, bool several);

    CopyConflicts::Decision decision = CopyConflicts::Stop; // also when it is simply closed

    MessageText STStatic;
    bLabel CVS1;
    bCheckBox CBForAll{u"Für alle"_s};
    bPushButton PBNotReplace{u"Nicht ersetzen"_s}, PBStopp{u"Abbrechen"_s}, PBReplace{u"Ersetzen"_s};
};
