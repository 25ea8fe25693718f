// The ordinary windows, which stand side by side, are listed in the menu "Fenster" and follow one another
// with Ctrl+Tab.
#pragma once

#include "ui/window.h"

class cWindowDokument : public cWindow {
public:
    using cWindow::cWindow;
    ~cWindowDokument() override;

    // Opens a window that lives until it is closed.
    template <class Window, typename... Arguments>
    static Window &open(Arguments &&...arguments)
    {
        auto *window = new Window(std::forward<Arguments>(arguments)...);
        window->setAttribute(Qt::WA_DeleteOnClose);
        window->toFront();
        return *window;
    }

    // Of a kind that is open only once.
    template <class Window, typename... Arguments>
    static Window &openOnce(Arguments &&...arguments)
    {
        for (cWindowDokument *listed : windows()) {
            if (auto *window = dynamic_cast<Window *>(listed)) {
                window->toFront();
                return *window;
            }
        }
        return open<Window>(std::forward<Arguments>(arguments)...);
    }

    void toFront();

    static QList<cWindowDokument *> windows(); // the open ones, in the order of the menu
    static cWindowDokument *frontMost();       // the active one; none while a dialog is in front
    static bool closeAll();                    // as far as they may; false when one stays

    // Puts the windows at the end of the menu "Fenster"; call it when the menu is about to be shown.
    static void CreateWindowMenu(QMenu &menu);

    // Something changed elsewhere: everything of a kind of content, or one record.
    virtual void UpdateContent(int) {}
    virtual void UpdateList(int, RowId, int) {}

protected:
    bool keyDown(const Key &key) override;
    bool event(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

private:
    void leaveList();
};
