#include "content/pickers.h"

#include <unordered_map>

static std::unordered_map<std::type_index, Picker> &pickers()
{
    static std::unordered_map<std::type_index, Picker> pickers;
    return pickers;
}

void addPicker(std::type_index record, Picker picker)
{
    pickers()[record] = std::move(picker);
}

RowId pickRow(std::type_index record, const PickerCall &call)
{
    const auto picker = pickers().find(record);
    return picker == pickers().end() ? 0 : picker->second(call);
}
