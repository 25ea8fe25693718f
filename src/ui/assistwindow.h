// The small windows that open at a field to pick its value.
#pragma once

#include "ui/window.h"

class cAssistWindow : public cWindowModal {
public:
    using cWindowModal::cWindowModal;

    QPointer<QWidget> parentControl; // the field

    void setVisible(bool visible) override;

protected:
    using cWindowModal::SetPropertys;

    // Opens it below the field, or above it near the end of the screen, so that the search field stands at
    // the field's left edge, in the size that it had before.
    void SetPropertys(const QString &name, const QWidget &searchField);

    bool eventFilter(QObject *receiver, QEvent *event) override;

private:
    void takeKeysAhead(bool take);

    bool m_takesKeys = false;
    QPointer<QWindow> m_holder; // the field's window
};
