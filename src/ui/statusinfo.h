// The small window that long work shows while it goes on; see core/progress.h.
#pragma once

#include "core/progress.h"
#include "ui/controls.h"
#include "ui/window.h"

class wStatusInfo : public cWindowModal, public Progress {
public:
    wStatusInfo();
    ~wStatusInfo() override;

    bLabel STStatistik, STESCText{u"Abbrechen mit Esc-Taste"_s};
    bPushButton PBStop{u"Stopp"_s};
    bProgressBar PBInfo;

protected:
    void started() override;
    void refresh() override;
};
