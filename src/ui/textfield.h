// A field of one line.
#pragma once

#include "ui/control.h"

#include <QLineEdit>

class bTextField : public Controlled<QLineEdit> {
public:
    explicit bTextField(const QString &text = {});

    Event<void()> NewTextChange; // typed or set by code
    Event<void()> NewSelChange;
    Event<void()> NewAssistShortCut; // with assistShortCut: Down, or Space with Alt or Ctrl
    Event<void()> NewOpenAssist;     // something is being typed; the text doesn't have it yet
    Event<void()> NewEnable, NewDisable;

    bool assistShortCut = false;                     // a picker serves this field
    bool keyPressed() const { return m_keyPressed; } // the change came from the user
    const Key &lastKey() const { return m_lastKey; }

    // A disabled field only shows its text, which can still be selected and copied.
    void Disable();
    void Enable();
    bool IsEnabled() const { return !isReadOnly(); }

    void SelectAll(); // with the focus
    void SelectNone();
    void SetCursorToEnd(); // with the focus
    void SaveSelection();
    void RestoreSelection();

protected:
    virtual void textChange() {}
    bool keyDown(const Key &key) override;
    void gotFocus() override;
    void lostFocus() override;
    void contextMenu(QMenu &menu) override;
    void inputMethodEvent(QInputMethodEvent *event) override;

private:
    void clean();

    bool m_keyPressed = false;
    Key m_lastKey{0};
    int m_savedStart = 0;
    int m_savedLength = 0;
};
