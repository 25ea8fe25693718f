// A field whose text is searched for: after a pause in typing, or at once with Return.
#pragma once

#include "ui/textfield.h"

#include <QTimer>

class cRoundedSearchField : public bTextField {
public:
    cRoundedSearchField();

    Event<void()> NewSearchAction;

    void SetSearchTextWithoutSearch(const QString &text);
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void textChange() override;
    bool keyDown(const Key &key) override;

private:
    QTimer m_pause;
};

using cSearchControl = cRoundedSearchField;
