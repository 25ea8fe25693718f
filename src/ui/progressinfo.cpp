#include "ui/progressinfo.h"

#include "ui/progressinput.h"

cProgressInfo::cProgressInfo()
{
    PBInfo.setTextVisible(false);
    QLayout *inside = column({LHeaderText, PBInfo, LStatisticsText});
    inside->setContentsMargins(20, 14, 20, 14);
    m_background.setLayout(inside);
    setLayout(column({m_background}));
    setMinimumWidth(450);
}

void cProgressInfo::started()
{
    LHeaderText.setText(job().title);
    PBInfo.setMaximum(job().maximum ? 1000 : 0);
}

void cProgressInfo::refresh()
{
    const bool hasBegun = value() > 0 || !said().isEmpty();
    QStringList parts;
    if (!said().isEmpty())
        parts << said();
    else if (hasBegun && !StatisticsText.isEmpty())
        parts << QString::number(left()) + u' ' + StatisticsText;
    if (hasBegun && job().canStop)
        parts << u"Abbrechen mit Taste ESC"_s;
    LStatisticsText.setText(parts.join(u"  -  "_s));
    PBInfo.setValue(perMille());
    if (serveOnly(*this))
        stop();
}
