// The commands of the Edit menu, which the control with the focus serves.
#pragma once

#include "core/types.h"

#include <QKeySequence>
#include <QList>

class Control;
class QMenu;

enum class EditCommand { Undo, Redo, Cut, Copy, Paste, Clear, SelectAll, SelectNone };

struct EditItem {
    EditCommand command;
    QString caption;
    QKeySequence key;
    bool startsGroup = false;
};
const QList<EditItem> &editItems();

void addEditItems(QMenu &menu, Control &control); // as far as the control serves them
