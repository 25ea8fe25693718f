// Shows the report of something that has ended, as a check of the database; on request it is saved on
// closing.
#pragma once

#include "ui/controls.h"
#include "ui/textarea.h"
#include "ui/window.h"

class wTextLog : public cWindow {
public:
    explicit wTextLog(const QString &title);

    bTextArea EFProtocol;
    bPushButton PBClipBoard{u"Meldungen in Zwischenablage kopieren"_s}, PBOK{u"OK"_s};

    void ActivateConfirmSave(const QString &name) { m_name = name; } // what the report is about

protected:
    bool cancelClose(bool quitting) override;

private:
    QString m_name;
};
