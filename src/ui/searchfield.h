// A field whose text is searched for: after a pause in typing, or at once with Return and when it is left.
#pragma once

#include "ui/textfield.h"

#include <QTimer>

class cRoundedSearchField : public bTextField {
public:
    cRoundedSearchField();

    Event<void()> NewSearchAction;
    Event<void(QMenu &)> NewMenu; // with a handler a click on the magnifier opens the menu that it fills

    bool EnableDirectSearch = true; // false: its holder searches when it wants to

    void search(); // without waiting any longer
    void SetSearchTextWithoutSearch(const QString &text);
    bool isTyping() const { return m_pause.isActive(); } // the text is still to be searched for
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void textChange() override;
    bool keyDown(const Key &key) override;
    void lostFocus() override;

private:
    QTimer m_pause;
};

using cSearchControl = cRoundedSearchField;
