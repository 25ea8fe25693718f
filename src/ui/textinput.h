// What a field of one line and a text of several lines have in common.
#pragma once

#include "ui/control.h"

#include <QClipboard>
#include <QGuiApplication>

template <class Base>
class TextInput : public Base {
public:
    using Base::Base;

    Event<void()> NewTextChange; // typed or set by code
    Event<void()> NewSelChange;
    Event<void()> NewEnable, NewDisable;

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
        switch (command) {
        case EditCommand::Undo:
            return IsEnabled() && content.canUndo;
        case EditCommand::Redo:
            return IsEnabled() && content.canRedo;
        case EditCommand::Cut:
            return IsEnabled() && content.isSelected && !content.isSecret;
        case EditCommand::Copy:
            return content.isSelected && !content.isSecret;
        case EditCommand::Paste:
            return IsEnabled() && !QGuiApplication::clipboard()->text().isEmpty();
        case EditCommand::Clear:
            return IsEnabled() && content.isSelected;
        case EditCommand::SelectAll:
            return content.hasText;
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
        bool canUndo, canRedo, isSelected, hasText, isSecret = false;
    };
    virtual Content content() const = 0;
    virtual void insertText(const QString &text) = 0; // in place of what is selected
    virtual void placeCursor(bool atEnd) = 0;

    void contextMenu(QMenu &menu) override { addEditItems(menu, *this); }
};
