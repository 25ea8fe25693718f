// Which trips an export takes; at first those that are not exported yet. RowTagAsString() is the filter's
// value.
#pragma once

#include "content/filter.h"
#include "ui/choice.h"

class cPopupReiseStatus : public bPopupMenu {
public:
    cPopupReiseStatus()
    {
        SetList(cFilterUtils::GetExportstatusAuswahl());
        SelectItem(1);
    }
};
