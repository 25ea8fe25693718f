#include "content/pickers.h"

#include "core/settings.h"
#include "ui/window.h"

RowId pickRow(const std::type_info &record, const PickerCall &call)
{
    for (const Kind &kind : kinds())
        if (kind.picker.record && *kind.picker.record == record)
            return kind.picker.choose(call);
    return 0;
}

void leadOn(QWidget &field)
{
    auto *holder = dynamic_cast<cWindow *>(field.window());
    if (holder && Settings::AutoTab())
        holder->FocusToNextControl();
}
