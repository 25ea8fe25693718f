#include "content/pickers.h"

#include "content/editors.h"
#include "core/settings.h"
#include "ui/window.h"

static const Kind *kindOf(const std::type_info &record)
{
    for (const Kind &kind : kinds())
        if (kind.picker.record && *kind.picker.record == record)
            return &kind;
    return nullptr;
}

RowId pickRow(const std::type_info &record, const PickerCall &call)
{
    const Kind *kind = kindOf(record);
    return kind ? kind->picker.choose(call) : 0;
}

RowId editRow(const std::type_info &record, const iQueryContext &context, RowId id, QWidget *parent)
{
    const Kind *kind = kindOf(record);
    if (!kind)
        return 0;
    const auto closed = openEditor(kind->content, toEdit(kind->access, id), context, id, parent);
    return closed->resultButton == cDialogParams::Ok ? closed->rowID : 0;
}

void leadOn(QWidget &field)
{
    auto *holder = dynamic_cast<cWindow *>(field.window());
    if (holder && Settings::AutoTab())
        holder->FocusToNextControl();
}
