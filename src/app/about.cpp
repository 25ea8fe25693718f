#include "app/about.h"

#include "core/appdefines.h"

void showProductName(bLabel &label)
{
    label.setText(mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear));
    QFont large = label.font();
    // Relative to the font the label has: 10 points become 16.
    large.setPointSizeF(large.pointSizeF() * 1.6);
    label.setFont(large);
}

wAbout::wAbout()
    : STAppVersion(GetAppVersionString()),
      STCopyright(mAppDefinesGlobal::GetVersionString(AppText::LongCopyright))
{
    m_logo.setPixmap(QApplication::windowIcon().pixmap(128));
    showProductName(STAppName);
    STCopyright.setWrapping(true);
    setLayout(row({m_logo, space(24), fill(column({STAppName, STAppVersion, space(), STCopyright}))}));
    setFixedSize(560, 200);
    CenterWindowIntoRealScreens();
}

bool wAbout::keyDown(const Key &)
{
    close();
    return true;
}

bool wAbout::mouseDown(const Mouse &)
{
    // The press is only taken here. The window closes in mouseUp(), when the button is released.
    return true;
}

void wAbout::mouseUp(const Mouse &)
{
    close();
}
