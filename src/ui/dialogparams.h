// What a caller hands to a dialog and reads from it afterwards.
#pragma once

#include "core/dictionary.h"

#include <QPointer>
#include <QWidget>

class cDialogParams {
public:
    enum Mode { None, New, Edit, Duplicate };
    enum Result { Ok, Cancelled };

    cDialogParams() = default;
    explicit cDialogParams(int editMode) : editMode(editMode) {}
    cDialogParams(RowId rowID, int editMode) : editMode(editMode), rowID(rowID) {}

    int editMode = None;
    RowId rowID = 0;
    QPointer<QWidget> parentReferenz; // the window that the dialog belongs to
    int resultButton = Ok;
    Dictionary params; // further values, in both directions

    void AddChoice(const QString &text) { params.set(text, text); }
};
