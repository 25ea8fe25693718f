// What there is to know about a record: captions and their values, down one column and on in the next.
#pragma once

#include "core/detail.h"
#include "ui/container.h"
#include "ui/listbox.h"

class DetailRows : public ListRows {
public:
    std::vector<Detail> details;
    int pairs = 3; // of columns

    std::vector<cListboxColumn> columns() const override;
    int size() const override;
    Cell cell(int row, int column) const override;
};

class DetailList : public cContainerControl {
public:
    DetailList();
    void show(std::vector<Detail> details);

    DetailRows rows;
    bListbox LBDetail{rows};

protected:
    void resizeEvent(QResizeEvent *event) override; // fewer columns where a date would be cut off
};
