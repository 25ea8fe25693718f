// A question or a short message, and the errors that an action has collected.
#pragma once

#include "core/session.h"
#include "ui/controls.h"
#include "ui/textarea.h"
#include "ui/window.h"

#include <QScrollArea>

void showApplicationIcon(bLabel &label);

// As high as it needs up to a limit; then it scrolls.
class MessageText : public ControlledView<QScrollArea> {
public:
    MessageText(const QString &text, int width, int highest, bool bold = false);
    QString text() const { return m_text.text(); }

private:
    bLabel m_text;
};

class cMessageDialog : public cWindowModal {
public:
    explicit cMessageDialog(const Question &question);
    Answer ShowMessage();

    MessageText STMessage, STExplanation;
    bPushButton PBOK, PBCancel, PBOther;

private:
    void answer(Answer answer);

    bLabel m_icon;
    bool m_beep;
    Answer m_answer;
};

// The last entry is the message: of a run over many records it is the summary. All of them are the details.
class wErrorDialog : public cWindowModal {
public:
    explicit wErrorDialog(const ErrorList &errors);

    MessageText STMessage;
    bLabel STDetails{u"Details:"_s};
    bTextArea TADetails;
    bPushButton PBOK{u"OK"_s};

private:
    bLabel m_icon;
};
