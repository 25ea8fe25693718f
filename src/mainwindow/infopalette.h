// The totals of what is selected in the page, as the page sends them; see content/totals.h.
#pragma once

#include "content/totals.h"
#include "mainwindow/kontensalden.h"
#include "ui/controls.h"

#include <array>

class cInfoPaletteControl : public cContentControl {
public:
    cInfoPaletteControl();
    void SyncPane() override;
    void FireInfo(InfoTyp typ, const Dictionary &values) override;

    static QString format(const Total &total);
    QSize sizeHint() const override;

    bLabel STArt;
    struct Row {
        bLabel label, betrag;
    };
    std::array<Row, 13> rows;
    cKontensalden Salden;

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    void SetSumme(const Totals &totals);
    void UpdateVisibility();

    int m_needed = 0; // height for all rows
};
