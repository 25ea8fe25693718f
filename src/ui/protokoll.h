// Shows more messages than a dialog can hold, or the protocol of something. The user may shorten it before he
// copies it.
#pragma once

#include "core/errors.h"
#include "ui/controls.h"
#include "ui/textarea.h"
#include "ui/window.h"

class wProtokoll : public cWindow {
public:
    wProtokoll();

    bTextArea TADetailView;
    bPushButton PBClipBoard{u"Meldungen in Zwischenablage kopieren"_s}, PushButton1{u"OK"_s};

protected:
    bool keyDown(const Key &key) override;
};

void ShowMsgDetails(const ErrorList &errors); // in one window, which shows the latest list
void ShowStringLog(const QString &text);      // in a window of its own
