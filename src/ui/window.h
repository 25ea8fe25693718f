// The windows: they remember where they were, stay on the screen, move on at Return and close only when they
// may.
#pragma once

#include "core/userpreferences.h"
#include "ui/control.h"
#include "ui/dialogparams.h"
#include "ui/layout.h"

#include <QEventLoop>
#include <functional>
#include <memory>

class cWindow : public Controlled<QWidget> {
public:
    explicit cWindow(const QString &title = {}, Qt::WindowFlags kind = Qt::Window);

    Event<void()> NewOpen;                     // before it is first shown
    Event<bool(bool quitting)> NewCancelClose; // true keeps it open
    Event<void()> NewClose;
    Event<void()> NewActivate, NewDeactivate, NewMoved, NewResized;

    // What moves the focus on from an input field; from the user's settings.
    bool returnIsTab = true;
    bool enterIsTab = false;
    bool numPlusIsTab = true;
    bool contentsChanged = false; // by a control with setDirty

    bool HandleTabControl(const Key &key);
    void FocusToNextControl(); // to the previous one while Shift is held
    void commit();             // what is being typed counts as entered, as if the field was left

    bool tryClose(bool quitting); // close(), but the question knows that the program ends
    void dismiss();               // closes without the question, for what was saved or can't go on

protected:
    // Takes place, size and the switches above from the user's settings, and keeps place and size there from
    // now on. Call it when the layout is set; a window with two roles gives each its own name.
    void SetPropertys(const QString &name, bool withSize = true);
    std::shared_ptr<cPropertyList> pList; // of this window, for whatever it wants to remember

    bool initialized = false; // handlers of changes act only then

    virtual void opened() {}                 // once, before it is shown
    virtual bool cancelClose(bool quitting); // true keeps it open
    virtual void closed() {}

    bool event(QEvent *event) override;
    bool keyDown(const Key &key) override;
    void setVisible(bool visible) override;
    void closeEvent(QCloseEvent *event) override;
    void moveEvent(QMoveEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    bool pushDefaultOrCancel(const Key &key);
    void savePlace();
    void moveIntoScreen(QRect contents);

    bool m_opened = false;
    bool m_asking = false;
    bool m_quitting = false;
    bool m_dismissed = false;
};

class cWindowPalette : public cWindow {
public:
    explicit cWindowPalette(const QString &title = {}) : cWindow(title, Qt::Tool) {}
    std::shared_ptr<cDialogParams> dialogParams;
};

class cWindowModal : public cWindow {
public:
    explicit cWindowModal(const QString &title = {});

    std::shared_ptr<cDialogParams> dialogParams; // until it is closed; the caller keeps its own

    void runModal(); // returns when the window is closed

    // Tests act here: called in every modal window as soon as it waits for the user.
    static std::function<void(cWindowModal &)> whenShown;

protected:
    void CloseWindowDelayed(); // when it can't go on: closes as soon as it is shown
    bool dontLoadList = false; // while something is set that would load the list again

    void opened() override;
    void closed() override;
    void hideEvent(QHideEvent *event) override;

private:
    bool m_closeSoon = false;
    QEventLoop *m_waiting = nullptr;
};
