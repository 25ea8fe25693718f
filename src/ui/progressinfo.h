// The progress of long work in a part of a page; see core/progress.h. It keeps its last state until the next
// work starts.
#pragma once

#include "core/progress.h"
#include "ui/container.h"
#include "ui/controls.h"
#include "ui/panels.h"

class cProgressInfo : public cContainerControl, public Progress {
public:
    cProgressInfo();

    QString StatisticsText = u"Verbleibende Objekte"_s; // behind their number

    bLabel LHeaderText, LStatisticsText;
    bProgressBar PBInfo;

protected:
    void started() override;
    void refresh() override;

private:
    cBackgroundPanel m_background{Qt::TopEdge | Qt::LeftEdge | Qt::RightEdge | Qt::BottomEdge};
};
