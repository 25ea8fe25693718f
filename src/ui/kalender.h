// A day chosen from the calendar of a month, and the date field that opens it:
//
//     cDatumKalender CCKalenderVon;
//     CCKalenderVon.NewDateChange = [this] { … CCKalenderVon.EFDatum.GetDate() … };
#pragma once

#include "ui/assistwindow.h"
#include "ui/buttons.h"
#include "ui/choice.h"
#include "ui/container.h"
#include "ui/datefield.h"

// Six weeks from the Monday on or before the first of the month. The arrows, Page Up and Page Down, Home and
// End lead from day to day and into other months.
class MonthGrid : public bCanvas {
public:
    Event<void(QDate)> NewDay; // was chosen
    Event<void()> NewMonth;    // another one is shown

    void show(QDate day); // and its month
    QDate current() const { return m_current; }
    QDate chosen; // has a frame

    QSize sizeHint() const override { return {8 * cellWidth, 7 * cellHeight}; }

protected:
    void paint(QPainter &painter) override;
    bool keyDown(const Key &key) override;
    bool mouseDown(const Mouse &mouse) override;

private:
    enum { cellWidth = 28, cellHeight = 24 };
    QDate monday() const;
    void paintDay(QPainter &painter, QRect cell, QDate day);

    QDate m_current;
};

class cKalender : public cContainerControl {
public:
    explicit cKalender(QDate start); // none: the present month

    QDate datum; // that was chosen; none after "Abbrechen"
    Event<void()> NewActionClose;

    bPopupMenu TFMonat;
    bTextField TFJahr;
    bUpDownArrows UpDownArrowsMonat, UpDownArrowsJahr;
    MonthGrid GBKalender;
    cPSCanvasButton CBHeute{u"Heute"_s}, CBCancel{u"Abbrechen"_s};

private:
    void close(QDate day);
    void showMonth();
    void addMonths(int months) { GBKalender.show(GBKalender.current().addMonths(months)); }
    bool keyInYear(const Key &key);
};

class wKalender : public cAssistWindow {
public:
    explicit wKalender(QDate start);
    cKalender Kalender;
};

// Space opens the calendar, Escape enters today.
class cDatumKalender : public cContainerControl {
public:
    cDatumKalender();

    Event<void()> NewDateChange;
    void ShowKalender();

    cTextFieldDate EFDatum;
    cPSCanvasButton CVBKalender{u"view-calendar"_s, u"Kalender aufrufen"_s};
};
