// The bank whose code goes into a field.
#pragma once

#include "business/masterdata/blz.h"
#include "content/pickerwindow.h"
#include "ui/choice.h"

class wAssistBlz : public PickerWindowBase {
public:
    wAssistBlz(const PickerCall &call, Country land);

    // Only a bank code, the text that was searched for, when no bank is selected; nothing when the user
    // cancelled.
    std::optional<cBlz> chooseBank();

    bPopupMenu PMLand;

private:
    RecordRows<cBlz> &banks() { return static_cast<RecordRows<cBlz> &>(rows()); }
    RowId readRows(const QString &text, ErrorList &errors) override;
};
