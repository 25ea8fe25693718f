#include "ui/statusinfo.h"

#include "ui/progressinput.h"

#include <QDeadlineTimer>
#include <QWindow>

wStatusInfo::wStatusInfo()
{
    setWindowFlags(Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint); // no box to close it
    PBInfo.setTextVisible(false);
    PBInfo.setMinimumWidth(380);
    PBStop.NewAction = [this] { stop(); };
    setLayout(column({row({fill(STStatistik), PBStop}), PBInfo, STESCText}));
}

wStatusInfo::~wStatusInfo()
{
    serveOnly(*this); // what was clicked elsewhere in the meantime
}

void wStatusInfo::started()
{
    setWindowTitle(job().title);
    PBStop.setVisible(job().canStop);
    STESCText.setVisible(job().canStop);
    PBInfo.setMaximum(job().maximum ? 1000 : 0); // a file may have more bytes than an int
    showModal();
    // The desktop needs a moment, and the first step may take long.
    for (const QDeadlineTimer patience(300); !windowHandle()->isExposed() && !patience.hasExpired();)
        serveOnly(*this);
}

void wStatusInfo::refresh()
{
    const bool counts = said().isEmpty() && job().maximum > 0;
    STStatistik.setText(counts ? job().statistic + QString::number(left()) : said());
    PBInfo.setValue(perMille());
    if (serveOnly(*this))
        stop();
}
