// A colour that may be unset, and the window in which another is chosen.
#pragma once

#include "core/color.h"
#include "ui/controls.h"
#include "ui/window.h"

#include <array>
#include <optional>

class cSelectColor : public bCanvas {
public:
    cSelectColor();

    Event<void()> NewAction; // clicked, or by Space or Down

    cColor GetColor() const { return m_color.value_or(cColor()); }
    void SetColor(const std::optional<cColor> &color); // nothing: an empty frame
    QSize sizeHint() const override { return {48, 18}; }

protected:
    void paint(QPainter &painter) override;
    bool mouseDown(const Mouse &mouse) override;
    void mouseDrag(const Mouse &mouse) override { press(rect().contains(mouse.place)); }
    void mouseUp(const Mouse &mouse) override;
    bool keyDown(const Key &key) override;

private:
    void press(bool pressed);

    std::optional<cColor> m_color;
    bool m_pressed = false;
};

class wSelectColor : public cWindowModal {
public:
    explicit wSelectColor(const cColor &now);
    std::optional<cColor> chosen; // nothing when the user cancelled

    static constexpr size_t ownColor = 8;
    std::array<cSelectColor, ownColor + 1> SCColor; // none, seven colours and one of the user's own
    bPushButton PBCancel{u"Abbrechen"_s};

private:
    bool chooseByKey(size_t index, const Key &key);
    void SelectOneColor(size_t index);
};
