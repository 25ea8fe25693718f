// A text of several lines.
#pragma once

#include "ui/control.h"

#include <QPlainTextEdit>

class bTextArea : public ControlledView<QPlainTextEdit> {
public:
    explicit bTextArea(const QString &text = {});

    Event<void()> NewTextChange; // typed or set by code
    Event<void()> NewSelChange;
    Event<void()> NewEnable, NewDisable;

    QString text() const { return toPlainText(); }
    void setText(const QString &text) { setPlainText(text); }

    // A disabled text can still be selected and copied.
    void Disable();
    void Enable();
    bool IsEnabled() const { return !isReadOnly(); }

    void SelectAll();      // with the focus
    void SetCursorToEnd(); // with the focus

    bool canEdit(EditCommand command) const override;
    void edit(EditCommand command) override;

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool keyDown(const Key &key) override;
    void contextMenu(QMenu &menu) override { addEditItems(menu, *this); }
    void changeEvent(QEvent *event) override;
};
