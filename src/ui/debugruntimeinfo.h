// How many objects are alive and how much memory they take, anew each second: openOnce<DebugRuntimeInfo>().
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

class DebugRuntimeInfo : public cWindowPalette {
public:
    DebugRuntimeInfo();

    void Update();

    bLabel STCount{u"..."_s}, STMem{u"..."_s};
    bPushButton PushButton1{u"Report1"_s}, PushButton2{u"Report2"_s};

protected:
    void opened() override { Update(); }
    void timerEvent(QTimerEvent *) override { Update(); }

private:
    QBasicTimer Timer1;
};
