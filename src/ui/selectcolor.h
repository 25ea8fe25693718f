// A colour that may be missing, and the window in which another is chosen.
#pragma once

#include "core/color.h"
#include "ui/controls.h"
#include "ui/window.h"

#include <array>

class cSelectColor : public bCanvas {
public:
    cSelectColor();

    Event<void()> NewAction; // clicked, or Space

    const cColor &GetColor() const { return m_color; }
    void SetColor(const cColor &color);
    QSize sizeHint() const override { return {48, 18}; }

protected:
    void paint(QPainter &painter) override;
    bool mouseDown(const Mouse &mouse) override;
    void mouseUp(const Mouse &mouse) override;
    bool keyDown(const Key &key) override;

private:
    cColor m_color;
    bool m_pressed = false;
};

// Nothing when the user cancels.
std::optional<cColor> chooseColor(const cColor &now);

class wSelectColor : public cWindowModal {
public:
    explicit wSelectColor(const cColor &now);
    std::optional<cColor> chosen;

    std::array<cSelectColor, 9> SCColor; // none, seven colours and one of the user's own
    bPushButton PBCancel{u"Abbrechen"_s};

private:
    void SelectOneColor(size_t index);
};
