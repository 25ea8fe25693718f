// Which program this is. Any key or click closes the window.
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

void showProductName(bLabel &label); // in large letters

class wAbout : public cWindow {
public:
    wAbout();

    bLabel STAppName, STAppVersion, STCopyright;

protected:
    bool keyDown(const Key &key) override;
    bool mouseDown(const Mouse &mouse) override;
    void mouseUp(const Mouse &mouse) override;

private:
    bLabel m_logo;
};
