// What a caller hands to a dialog and reads from it afterwards.
#pragma once

#include "core/dictionary.h"
#include "database/context.h"

#include <QPointer>
#include <QWidget>

class cDialogParams {
public:
    enum Mode { None, New, Edit, Duplicate };
    enum Result { Ok, Cancelled, Quit }; // Quit: the user wants to end the program

    cDialogParams() = default;
    explicit cDialogParams(int editMode) : editMode(editMode) {}
    explicit cDialogParams(QWidget &parent) : parentReferenz(&parent) {}
    cDialogParams(RowId rowID, int editMode, const iQueryContext &qc = iQueryContext())
        : editMode(editMode),
          rowID(rowID),
          qc(qc)
    {
    }
    cDialogParams(const cDialogParams &source) // for another dialog, which ends in its own way
    {
        *this = source;
        resultButton = Ok;
    }
    cDialogParams &operator=(const cDialogParams &) = default;

    int editMode = None;
    RowId rowID = 0;
    iQueryContext qc;
    QPointer<QWidget> parentReferenz; // the window that the dialog belongs to
    int resultButton = Ok;
    QVariant selectTag; // what is selected at first
    Dictionary params;  // further values, in both directions

    // One of several choices; a text can be its own key.
    void AddParam(const QString &key, const QVariant &value = {})
    {
        if (!key.isEmpty())
            params.set(key, value.isValid() ? value : key);
    }
};
