// A field of one line.
#pragma once

#include "ui/textinput.h"

#include <QLineEdit>

// Compiled once, in textfield.cpp.
extern template class Controlled<QLineEdit>;
extern template class TextInput<InputControl<QLineEdit>>;

// What is typed in a field, with the cursor and what is selected, to be put back there.
class EnteredText {
public:
    EnteredText() = default;
    explicit EnteredText(const QLineEdit *field); // none: no text
    bool isModified() const { return m_isModified; }
    void putBack(QLineEdit &field) const;

private:
    QString m_text;
    bool m_isModified = false;
    int m_cursor = 0, m_selected = 0; // so many characters before it
};

class bTextField : public TextInput<InputControl<QLineEdit>> {
public:
    explicit bTextField(const QString &text = {});
    ~bTextField() override;

    Event<void()> NewAssistShortCut; // with assistShortCut: Down, or Space with Alt or Ctrl
    Event<void()> NewOpenAssist;     // something is being typed, which the text doesn't have yet
    Event<void(const QString &text, int place)> NewValidationError; // what was typed there isn't accepted

    bool assistShortCut = false; // a picker serves this field

    // What is typed becomes what this answers. What comes with it is selected: typing goes on over it, and
    // Delete takes it away again.
    std::function<QString(const QString &typed)> completion;

    void SaveSelection();
    void RestoreSelection(); // as far as the text reaches

protected:
    virtual void textChange() {}
    // What the keypad's decimal key types instead of its own text, if anything.
    virtual QString separator() const { return {}; }
    bool keyDown(const Key &key) override;
    void gotFocus() override;
    void lostFocus() override;
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;

    Content content() const override;
    void insertText(const QString &text) override;
    void placeCursor(bool atEnd) override { atEnd ? end(false) : home(false); }

private:
    void changed();
    bool complete();

    int m_savedStart = 0, m_savedLength = 0;
    bool m_isTyping = false; // a character, which the text doesn't have yet
};
