// The last window of a program that can't go on: the report can be sent by mail.
#pragma once

#include "ui/controls.h"
#include "ui/textarea.h"
#include "ui/window.h"

#include <QUrl>

class wCrashLog : public cWindowModal {
public:
    wCrashLog(const QString &report, const QString &mailAddress);

    QUrl mail() const; // opens the user's mail program with the report

    bLabel STMessage;
    bTextArea EFProtocol;
    bPushButton PBSend{u"E-Mail senden..."_s}, PBNotSend{u"Nicht senden"_s};

private:
    void send();

    const QString m_mailAddress;
};
