// A small window that tells, as long as it lives, that the database is being checked. Nobody has to wait for
// it, and clicks go through it.
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

class wDBStatus : public cWindow {
public:
    wDBStatus();

    bProgressWheel ProgressWheel1;
    bLabel Label1{u"Datenbank überprüfen..."_s};

protected:
    void paintEvent(QPaintEvent *event) override;
};
