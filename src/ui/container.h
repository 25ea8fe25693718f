// A pane: controls that are placed together in a window or in another pane.
#pragma once

#include "ui/control.h"
#include "ui/layout.h"

class cContainerControl : public Controlled<QWidget> {
public:
    Event<void()> NewContentHasChanged;
    Event<void()> NewResized;

    bool contentHasChanged() const { return m_contentHasChanged; }
    void setContentHasChanged(bool changed); // tells it every time

    virtual void ContentInit() {} // fills the controls; the holder calls it once the pane is in its place
    bool initOK() const { return initialized; }

    void FocusToNextControl();
    void SaveFocusControl();
    void RestoreFocusControl();

protected:
    bool initialized = false;  // handlers of changes act only then
    bool dontLoadList = false; // while something is set that would load the list again

    bool keyDown(const Key &) override { return false; }
    void resizeEvent(QResizeEvent *event) override;

private:
    bool m_contentHasChanged = false;
    QPointer<QWidget> m_lastFocus;
};
