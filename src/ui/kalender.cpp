#include "ui/kalender.h"

#include "core/datetime.h"

#include <QPainter>

QDate MonthGrid::monday() const
{
    const QDate first(m_current.year(), m_current.month(), 1);
    return first.addDays(1 - first.dayOfWeek());
}

void MonthGrid::show(QDate day)
{
    if (!day.isValid())
        return;
    m_current = day;
    update();
    NewMonth();
}

void MonthGrid::paint(QPainter &painter)
{
    static const QStringList names{u"Mo"_s, u"Di"_s, u"Mi"_s, u"Do"_s, u"Fr"_s, u"Sa"_s, u"So"_s};
    const QFont plain = font();
    QFont bold = plain;
    bold.setBold(true);
    painter.setFont(bold);
    for (int column = 0; column < 7; ++column)
        painter.drawText(QRect((column + 1) * cellWidth, 0, cellWidth, cellHeight), Qt::AlignCenter,
                         names[column]);
    for (int row = 0; row < 6; ++row) {
        const QDate week = monday().addDays(7 * row);
        painter.setFont(plain);
        painter.setPen(palette().color(QPalette::PlaceholderText));
        painter.drawText(QRect(0, (row + 1) * cellHeight, cellWidth - 6, cellHeight),
                         Qt::AlignVCenter | Qt::AlignRight,
                         QString::number(mDateTime::WeekOfYearEU(row == 0 ? week.addDays(6) : week)));
        for (int column = 0; column < 7; ++column)
            paintDay(painter, QRect((column + 1) * cellWidth, (row + 1) * cellHeight, cellWidth, cellHeight),
                     week.addDays(column));
    }
}

void MonthGrid::paintDay(QPainter &painter, QRect cell, QDate day)
{
    const bool isToday = day == mDateTime::GetCurrentDate();
    const bool isCurrent = day == m_current && hasFocus();
    QFont font = this->font();
    font.setBold(isToday);
    painter.setFont(font);
    if (isCurrent)
        painter.fillRect(cell.adjusted(1, 1, -1, -1), palette().color(QPalette::Highlight));
    painter.setPen(isCurrent ? palette().color(QPalette::HighlightedText)
                   : isToday ? QColor(252, 32, 37)
                   : day.month() == m_current.month()
                       ? palette().color(QPalette::WindowText)
                       : palette().color(QPalette::Disabled, QPalette::WindowText));
    painter.drawText(cell, Qt::AlignCenter, QString::number(day.day()));
    if (day == chosen)
        painter.drawRect(cell.adjusted(1, 1, -2, -2));
}

bool MonthGrid::keyDown(const Key &key)
{
    switch (key.code) {
    case Qt::Key_Left:
        show(m_current.addDays(-1));
        return true;
    case Qt::Key_Right:
        show(m_current.addDays(1));
        return true;
    case Qt::Key_Up:
        show(m_current.addDays(-7));
        return true;
    case Qt::Key_Down:
        show(m_current.addDays(7));
        return true;
    case Qt::Key_PageUp:
    case Qt::Key_End:
        show(m_current.addMonths(-1));
        return true;
    case Qt::Key_PageDown:
    case Qt::Key_Home:
        show(m_current.addMonths(1));
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        NewDay(m_current);
        return true;
    default:
        return false;
    }
}

bool MonthGrid::mouseDown(const Mouse &mouse)
{
    const int column = mouse.x() / cellWidth - 1, row = mouse.y() / cellHeight - 1;
    if (column < 0 || column > 6 || row < 0 || row > 5)
        return false;
    const QDate day = monday().addDays(7 * row + column);
    if (day.month() == m_current.month())
        NewDay(day);
    return true;
}

cKalender::cKalender(QDate start)
{
    for (int month = 1; month <= 12; ++month)
        TFMonat.AddRow(mDateTime::GetMonthName(month), month);
    TFMonat.NewChangeReal = [this] {
        const int month = TFMonat.RowTagAsString().toInt();
        addMonths(month - GBKalender.current().month());
    };
    TFJahr.setMaxLength(4);
    TFJahr.NewKeyDown = [this](const Key &key) { return keyInYear(key); };
    TFJahr.NewTextChange = [this] {
        const int year = TFJahr.text().toInt();
        if (year >= 1000 && year != GBKalender.current().year())
            addMonths(12 * (year - GBKalender.current().year()));
    };
    UpDownArrowsMonat.NewUp = [this] { addMonths(1); };
    UpDownArrowsMonat.NewDown = [this] { addMonths(-1); };
    UpDownArrowsJahr.NewUp = [this] { addMonths(12); };
    UpDownArrowsJahr.NewDown = [this] { addMonths(-12); };
    GBKalender.setFocusPolicy(Qt::StrongFocus);
    GBKalender.NewDay = [this](QDate day) { close(day); };
    GBKalender.NewMonth = [this] { showMonth(); };
    CBHeute.NewAction = [this] { close(mDateTime::GetCurrentDate()); };
    CBCancel.NewAction = [this] { close({}); };
    setLayout(column({row({TFMonat, UpDownArrowsMonat, stretch(), chars(TFJahr, 4), UpDownArrowsJahr}),
                      GBKalender, row({CBHeute, stretch(), CBCancel})}));
    layout()->setContentsMargins({});
    GBKalender.chosen = start;
    GBKalender.show(start.isValid() ? start : mDateTime::GetCurrentDate());
}

bool cKalender::keyInYear(const Key &key)
{
    const int years = key == Qt::Key_Up         ? 1
                      : key == Qt::Key_Down     ? -1
                      : key == Qt::Key_PageUp   ? 5
                      : key == Qt::Key_PageDown ? -5
                                                : 0;
    if (years == 0)
        return false;
    addMonths(12 * years);
    TFJahr.SelectAll();
    return true;
}

void cKalender::showMonth()
{
    TFMonat.SelectItem(GBKalender.current().month() - 1);
    const QString year = QString::number(GBKalender.current().year());
    if (TFJahr.text() != year)
        TFJahr.setText(year);
}

void cKalender::close(QDate day)
{
    datum = day;
    NewActionClose();
}

wKalender::wKalender(QDate start) : cAssistWindow(u"Kalender"_s), Kalender(start)
{
    returnIsTab = false;
    Kalender.CBCancel.setCancel(true);
    Kalender.NewActionClose = [this] { close(); };
    setLayout(column({Kalender}));
    layout()->setSizeConstraint(QLayout::SetFixedSize);
    cWindow::SetPropertys(u"wKalender"_s);
    Kalender.GBKalender.setFocus();
}

cDatumKalender::cDatumKalender()
{
    EFDatum.NewKeyDown = [this](const Key &key) {
        if (key == Qt::Key_Escape)
            EFDatum.SetDate(mDateTime::GetCurrentDate());
        else if (key == Qt::Key_Space)
            ShowKalender();
        return key == Qt::Key_Escape || key == Qt::Key_Space;
    };
    EFDatum.NewDateChange = [this] { NewDateChange(); };
    CVBKalender.NewAction = [this] { ShowKalender(); };
    setLayout(row({fill(EFDatum), CVBKalender}));
    layout()->setContentsMargins({});
    setFocusProxy(&EFDatum);
}

void cDatumKalender::ShowKalender()
{
    EFDatum.ProcessText2Date();
    wKalender calendar(EFDatum.GetDate());
    calendar.parentControl = this;
    calendar.runModal();
    if (calendar.Kalender.datum.isValid())
        EFDatum.SetDate(calendar.Kalender.datum);
    EFDatum.setFocus();
}
