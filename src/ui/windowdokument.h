// The ordinary windows, which stand side by side, are listed in the menu "Fenster" and follow one another
// with Ctrl+Tab.
#pragma once

#include "ui/window.h"

class QMenuBar;

class cWindowDokument : public cWindow {
public:
    using cWindow::cWindow;
    ~cWindowDokument() override;

    static QList<cWindowDokument *> windows(); // the open ones, in the order of the menu
    static cWindowDokument *frontMost();       // the active one; none while a dialog is in front

    // The user is asked about all of them before the first one closes. False: he keeps one, and so the
    // others.
    static bool mayCloseAll(bool quitting);
    static bool closeAll(bool quitting);

    // Puts the windows at the end of the menu "Fenster"; call it when the menu is about to be shown.
    static void CreateWindowMenu(QMenu &menu);

    virtual QString menuTitle() const { return windowTitle(); }  // in that menu
    static std::function<QMenuBar *(cWindowDokument &)> menuBar; // the program's, which each window gets

    // Something changed elsewhere: everything of a kind of content, or one record.
    virtual void UpdateContent(int) {}
    virtual void UpdateList(int, RowId, int) {}
    virtual void catchUp() { UpdateContent(0); } // with whatever other programs have changed

    int instanceNr = 0; // of several windows of one kind

    void setVisible(bool visible) override;

protected:
    static bool mayCloseTogether(const QList<cWindowDokument *> &windows, bool quitting);
    static void goOnTogether(const QList<cWindowDokument *> &windows);
    static bool closeTogether(const QList<cWindowDokument *> &windows, bool quitting);

    bool keyDown(const Key &key) override;
    bool event(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

private:
    void leaveList();
};

template <class Window>
Window *GetWindowInstance(int instanceNr)
{
    for (cWindowDokument *open : cWindowDokument::windows())
        if (auto *window = dynamic_cast<Window *>(open); window && window->instanceNr == instanceNr)
            return window;
    return nullptr;
}

// One more window of its kind, with the lowest free number in its title; the first has none. Nothing when
// there are eight.
template <class Window, typename... Arguments>
Window *openInstance(Arguments &&...arguments)
{
    constexpr int most = 8;
    int number = 0;
    while (number < most && GetWindowInstance<Window>(number))
        ++number;
    if (number == most)
        return nullptr;
    Window &window = openWindow<Window>(std::forward<Arguments>(arguments)...);
    window.instanceNr = number;
    if (number > 0)
        window.setWindowTitle(u"%1 (%2)"_s.arg(window.windowTitle()).arg(number));
    return &window;
}
