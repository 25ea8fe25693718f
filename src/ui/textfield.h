// A field of one line.
#pragma once

#include "ui/control.h"

#include <QLineEdit>

class bTextField : public InputControl<QLineEdit> {
public:
    explicit bTextField(const QString &text = {});

    Event<void()> NewTextChange; // typed or set by code
    Event<void()> NewSelChange;
    Event<void()> NewAssistShortCut; // with assistShortCut: Down, or Space with Alt or Ctrl
    Event<void()> NewOpenAssist;     // something is being typed, which the text doesn't have yet
    Event<void()> NewEnable, NewDisable;

    bool assistShortCut = false;                     // a picker serves this field
    bool keyPressed() const { return m_keyPressed; } // in NewTextChange: the user typed it

    // A disabled field shows its text, which can still be selected and copied.
    void Disable();
    void Enable();
    bool IsEnabled() const { return !isReadOnly(); }

    void SelectAll();      // with the focus
    void SetCursorToEnd(); // with the focus

    bool canEdit(EditCommand command) const override;
    void edit(EditCommand command) override;

protected:
    virtual void textChange() {}
    bool keyDown(const Key &key) override;
    void gotFocus() override { m_keyPressed = true; }
    void lostFocus() override { m_keyPressed = false; }
    void contextMenu(QMenu &menu) override { addEditItems(menu, *this); }
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;

private:
    void changed();

    bool m_keyPressed = false;
};
