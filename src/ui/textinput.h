// What a field of one line and a text of several lines have in common.
#pragma once

#include "ui/control.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>

template <class Base>
class TextInput : public Base {
public:
    using Base::Base;

    Event<void()> NewTextChange; // typed or set by code
    Event<void()> NewSelChange;
    Event<void()> NewEnable, NewDisable;

    bool keyPressed() const { return m_keyPressed; } // in NewTextChange: the user typed it
    int lastChr() const { return m_lastChr; }        // Qt::Key_… of the last key, or 0

    // What is disabled shows its text, which can still be selected and copied.
    void Disable()
    {
        if (!IsEnabled())
            return;
        Base::setReadOnly(true);
        Base::setFocusPolicy(Qt::ClickFocus);
        NewDisable();
    }
    void Enable()
    {
        if (IsEnabled())
            return;
        Base::setReadOnly(false);
        Base::setFocusPolicy(Qt::StrongFocus);
        NewEnable();
    }
    bool IsEnabled() const { return !Base::isReadOnly(); }

    void SelectAll() // with the focus
    {
        Base::setFocus();
        Base::selectAll();
    }
    void SetCursorToEnd() // with the focus
    {
        Base::setFocus();
        placeCursor(true);
    }

    bool canEdit(EditCommand command) const override
    {
        const Content content = this->content();
        const bool mayChange = IsEnabled() && Base::isEnabled();
        switch (command) {
        case EditCommand::Undo:
            return mayChange && content.canUndo;
        case EditCommand::Redo:
            return mayChange && content.canRedo;
        case EditCommand::Cut:
            return mayChange && content.isSelected && !content.isSecret;
        case EditCommand::Copy:
            return content.isSelected && !content.isSecret;
        case EditCommand::Paste:
            return mayChange && !QGuiApplication::clipboard()->text().isEmpty();
        case EditCommand::Clear:
            return mayChange && content.isSelected;
        case EditCommand::SelectAll:
            return true;
        case EditCommand::SelectNone:
            return content.isSelected;
        }
        return false;
    }

    void edit(EditCommand command) override
    {
        if (!canEdit(command))
            return;
        switch (command) {
        case EditCommand::Undo:
            return Base::undo();
        case EditCommand::Redo:
            return Base::redo();
        case EditCommand::Cut:
            return Base::cut();
        case EditCommand::Copy:
            return Base::copy();
        case EditCommand::Paste:
            return insertText(QGuiApplication::clipboard()->text());
        case EditCommand::Clear:
            return insertText({});
        case EditCommand::SelectAll:
            return SelectAll();
        case EditCommand::SelectNone:
            return placeCursor(false);
        }
    }

protected:
    struct Content {
        bool canUndo, canRedo, isSelected, isSecret = false;
    };
    virtual Content content() const = 0;
    virtual void insertText(const QString &text) = 0; // in place of what is selected
    virtual void placeCursor(bool atEnd) = 0;

    void contextMenu(QMenu &menu) override { addEditItems(menu, *this); }

    void gotFocus() override { m_keyPressed = true; }
    void lostFocus() override { m_keyPressed = false; }

    bool event(QEvent *event) override
    {
        if (event->type() == QEvent::KeyPress)
            m_lastChr = static_cast<QKeyEvent *>(event)->key();
        return Base::event(event);
    }

    // The keys of the Edit menu do the same as its commands.
    void keyPressEvent(QKeyEvent *event) override
    {
        if (event->matches(QKeySequence::Cut))
            return edit(EditCommand::Cut);
        if (event->matches(QKeySequence::Copy))
            return edit(EditCommand::Copy);
        if (event->matches(QKeySequence::Paste))
            return edit(EditCommand::Paste);
        if (event->key() == Qt::Key_Y && event->modifiers() == Qt::ControlModifier) // as on other systems
            return edit(EditCommand::Redo);
        const Key key(*event);
        if (key.alt() && !key.control() && !key.text.isEmpty() && key.text.at(0).isPrint())
            return; // it was meant for a menu, and the toolkit would write it
        Base::keyPressEvent(event);
    }

    bool m_keyPressed = false;

private:
    int m_lastChr = 0;
};
