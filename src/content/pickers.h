// Pickers are known by what they pick. Fields and editors ask for a record, and the program registers who
// lets the user choose it:
//
//     addPicker<wAssistFahrer, cFahrer>(); // in app/editors.cpp
//
//     if (const auto fahrer = pick<cFahrer>({context, &EFFahrer, EFFahrer.text()}))
//         …
#pragma once

#include "core/dictionary.h"
#include "core/session.h"
#include "persistence/lookup.h"

#include <QWidget>
#include <typeindex>

struct PickerCall {
    iQueryContext context;
    QWidget *field = nullptr; // where it opens
    QString text = {};        // is searched for at first
    QString title = {};       // else the picker's own
    Dictionary params = {};
};

using Picker = std::function<RowId(const PickerCall &call)>; // 0: the user chose nothing

void addPicker(std::type_index record, Picker picker);
RowId pickRow(std::type_index record, const PickerCall &call);

template <class Window, class T>
void addPicker()
{
    addPicker(typeid(T), [](const PickerCall &call) { return Window(call).choose(); });
}

// Whole; nothing when the user chose none.
template <class T>
std::shared_ptr<T> pick(const PickerCall &call)
{
    const RowId id = pickRow(typeid(T), call);
    ErrorList errors;
    auto record = id ? byId<T>(call.context, errors, id) : nullptr;
    Session::current().showErrors(errors);
    return record;
}
