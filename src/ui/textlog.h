// Shows the report of something that has ended, as a check of the database; on request it is saved on
// closing.
#pragma once

#include "ui/controls.h"
#include "ui/textarea.h"
#include "ui/window.h"

#include <optional>

class wTextLog : public cWindow {
public:
    explicit wTextLog(const QString &title);

    bTextArea EFProtocol;
    bPushButton PBClipBoard{u"Meldungen in Zwischenablage kopieren"_s}, PBOK{u"OK"_s};

    void ActivateConfirmSave(const QString &name) { m_name = name; } // the firm that it is about, if any

protected:
    bool cancelClose(bool quitting) override;

private:
    std::optional<QString> m_name; // nothing: it is not saved
};
