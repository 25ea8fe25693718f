// Paper and orientation, for who prints; it needs no printer.
#pragma once

#include "print/pagesetup.h"
#include "ui/choice.h"
#include "ui/controls.h"
#include "ui/window.h"

class wPageSetup : public cWindowModal {
public:
    explicit wPageSetup(const QPageLayout &now);
    std::optional<QPageLayout> chosen;

    bPopupMenu PMPapier;
    bRadioButton RBHochformat{u"Hochformat"_s}, RBQuerformat{u"Querformat"_s};
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};

private:
    void choose(QPageLayout layout);
};
