#include "ui/statusinfo.h"

#include "ui/progressinput.h"

wStatusInfo::wStatusInfo()
{
    PBInfo.setTextVisible(false);
    PBInfo.setMinimumWidth(380);
    PBStop.NewAction = [this] { stop(); };
    setLayout(column({row({fill(STStatistik), PBStop}), PBInfo, STESCText}));
}

wStatusInfo::~wStatusInfo()
{
    if (isVisible())
        serveOnly(*this); // what was clicked behind it in the meantime
}

void wStatusInfo::started()
{
    setWindowTitle(job().title);
    PBStop.setVisible(job().canStop);
    STESCText.setVisible(job().canStop);
    PBInfo.setMaximum(int(job().maximum));
    show();
}

void wStatusInfo::refresh()
{
    PBInfo.setValue(int(value()));
    STStatistik.setText(statistic());
    if (serveOnly(*this))
        stop();
}
