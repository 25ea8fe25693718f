// A text of several lines.
#pragma once

#include "ui/textinput.h"

#include <QPlainTextEdit>

// Compiled once, in textarea.cpp.
extern template class Controlled<QPlainTextEdit>;
extern template class TextInput<ControlledView<QPlainTextEdit>>;

class bTextArea : public TextInput<ControlledView<QPlainTextEdit>> {
public:
    explicit bTextArea(const QString &text = {});
    ~bTextArea() override;

    QString text() const { return toPlainText(); }
    void setText(const QString &text) { setPlainText(text); }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool keyDown(const Key &key) override;
    void changeEvent(QEvent *event) override;

    Content content() const override;
    void insertText(const QString &text) override { insertPlainText(text); }
    void placeCursor(bool atEnd) override { moveCursor(atEnd ? QTextCursor::End : QTextCursor::Start); }
};
