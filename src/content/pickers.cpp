#include "content/pickers.h"

RowId pickRow(const std::type_info &record, const PickerCall &call)
{
    for (const Kind &kind : kinds())
        if (kind.picker.record && *kind.picker.record == record)
            return kind.picker.choose(call);
    return 0;
}
