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

// Six weeks from the Monday on or before the first of the month. The arrows lead from day to day, Home and
// End to the next month and the one before, Page Up and Page Down to another year.
class MonthGrid : public bCanvas {
public:
    Event<void(QDate)> NewDay; // was chosen
    Event<void()> NewMonth;    // another one is shown

    void show(QDate day);       // and its month
    void addMonths(int months); // stays on the weekday, and at the same place where the month has a day there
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
    bool stepMonth(const Key &key);
    bool stepYear(const Key &key);
};

class wKalender : public cAssistWindow {
public:
    explicit wKalender(QDate start);
    cKalender Kalender;
};

// Space opens the calendar, and Escape enters today or takes back what was entered.
class cDatumKalender : public cContainerControl {
public:
    cDatumKalender();

    Event<void()> NewDateChange;
    void ShowKalender();

    cTextFieldDate EFDatum;
    cPSCanvasButton CVBKalender{u"view-calendar"_s, u"Kalender aufrufen"_s};
};
