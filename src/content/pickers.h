// Fields and editors ask for a record, and its kind names who lets the user choose it; see content/kinds.h.
//
//     if (const auto fahrer = pick<cFahrer>({context, &EFFahrer, EFFahrer.text()}))
//         …
#pragma once

#include "content/kinds.h"
#include "core/dictionary.h"
#include "core/session.h"
#include "persistence/lookup.h"

#include <QWidget>

struct PickerCall {
    iQueryContext context;
    QWidget *field = nullptr; // where it opens
    QString text = {};        // is searched for at first
    QString title = {};       // else the picker's own
    Dictionary params = {};
    QString *searched = nullptr; // takes what the user searched for at last
};

RowId pickRow(const std::type_info &record, const PickerCall &call); // 0: the user chose nothing
// In the editor of its kind, 0 for a new one; 0: nothing was saved.
RowId editRow(const std::type_info &record, const iQueryContext &context, RowId id, QWidget *parent);
void leadOn(QWidget &field); // after a choice to the next control, unless the user wants to stay

template <class T>
std::shared_ptr<T> chosenRecord(const iQueryContext &context, RowId id)
{
    ErrorList errors;
    auto record = id ? byId<T>(context, errors, id) : nullptr;
    if (id && !record && errors.isEmpty())
        fail(errors, u"Der ausgewählte Eintrag wurde inzwischen gelöscht!"_s);
    Session::current().showErrors(errors);
    return record;
}

// Whole; nothing when the user chose none.
template <class T>
std::shared_ptr<T> pick(const PickerCall &call)
{
    return chosenRecord<T>(call.context, pickRow(typeid(T), call));
}
