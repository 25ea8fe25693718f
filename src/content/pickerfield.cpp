#include "content/pickerfield.h"

#include "ui/style.h"

#include <QApplication>

PickerFieldBase::PickerFieldBase() : m_button(addAction(icon(u"go-down"_s), TrailingPosition))
{
    assistShortCut = true;
    NewAssistShortCut = [this] { open(); };
    NewOpenAssist = [this] {
        if (!openSetting || (*openSetting)())
            m_open.start();
    };
    m_open.setSingleShot(true);
    connect(&m_open, &QTimer::timeout, this, [this] { openForTyped(); });
    connect(m_button, &QAction::triggered, this, [this] { open(); });
}

// Whoever was faster has left the field, or opened another window from there.
void PickerFieldBase::openForTyped()
{
    const QWidget *const inFront = QApplication::activeModalWidget();
    if (!inFront || inFront == window())
        open(true);
    if (window()->focusWidget() != this)
        setText(written());
}

void PickerFieldBase::open(bool isTyping)
{
    m_open.stop();
    if (!IsEnabled())
        return;
    searched = text();
    if (!choose()) {
        if (isTyping) { // he went on in the picker
            setText(searched);
            end(false);
        }
        return;
    }
    NewPicked();
    SetCursorToEnd();
    leadOn(*this);
}

bool PickerFieldBase::keyDown(const Key &key)
{
    if (IsEnabled() && (key == Qt::Key_Backspace || key == Qt::Key_Delete)) {
        forget();
        NewPicked();
    }
    return bTextField::keyDown(key);
}

// What is pasted is searched for, as what is typed; what is deleted by a command is gone, as by its key.
void PickerFieldBase::insertText(const QString &text)
{
    if (text.isEmpty()) {
        forget();
        NewPicked();
    }
    bTextField::insertText(text);
    if (!text.isEmpty())
        NewOpenAssist();
}

// What was typed without a choice is no record.
void PickerFieldBase::lostFocus()
{
    bTextField::lostFocus();
    if (!m_open.isActive()) // else it is still to be searched for
        setText(written());
}
