// The small buttons beside fields and lists. They leave the way of the Tab key free, unless the user wants to
// reach everything by keyboard.
#pragma once

#include "core/menulist.h"
#include "ui/controls.h"

inline const QString allByKeyboard = u"Alle Steuerelemente per Tastatur bedienen"_s;
bool keyboardReachesAll(); // whether the user set that

class bBevelButton : public bPushButton {
public:
    explicit bBevelButton(const QString &caption = {});

    // With a handler a click opens the menu that the handler fills.
    Event<void(QMenu &)> NewMenu;

    // Or it opens these rows, and NewAction tells that the user chose one: row MenuValue().
    cMenuList rows;
    void SetMenu(const Dictionary &entries);   // a row for each key, a line for one that begins with "-"
    int MenuValue() const { return m_chosen; } // -1 except in NewAction

    QSize sizeHint() const override;

protected:
    void action() override;
    bool keyDown(const Key &key) override { return movesOn(key); }
    void initStyleOption(QStyleOptionButton *option) const override;

private:
    bool hasMenu() const { return NewMenu || !rows.isEmpty(); }

    int m_chosen = -1;
};

class cPSCanvasButton : public bBevelButton {
public:
    enum Icon { Delete = 1, Add, Action, Duplicate };

    explicit cPSCanvasButton(const QString &caption = {}) : bBevelButton(caption) {}
    explicit cPSCanvasButton(Icon icon);
    cPSCanvasButton(const QString &iconName, const QString &toolTip);

    // A toggle changes with each click; setting it by code raises NewAction too.
    void setToggle() { setCheckable(true); }
    bool value() const { return isChecked(); }
    void setValue(bool value);
};
